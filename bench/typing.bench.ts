import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createNode, docFrom, findRoot, LocalFolderStore, newDocumentRecord } from "@marlevo/core";
import type { Page } from "playwright-core";
import { startApplication } from "../e2e/application";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { paragraphsOfQuijote } from "./plantQuijote";
import type { Row } from "./row";

const WORDS = [2_000, 150_000];
const KEYS = 60;

/** The author types in the middle of a scene, and of a whole novel that was never divided into scenes. */
export default async function addRows(row: Row): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), "medida-"));
  const path = join(folder, "Quijote.marlevo");
  await plantScenes(path);
  mkdirSync(join(folder, "datos"));
  const openedAt = new Date().toISOString();
  writeFileSync(join(folder, "datos/recent-projects.json"), JSON.stringify([{ path, title: "Quijote", openedAt }]));

  const { page, kill } = await startApplication(folder);
  for (const words of WORDS) {
    await row(`From a click to the text of ${words} words`, () => openSceneMs(page, words));
    await page.getByRole("textbox", { name: "Texto de la escena" }).click();
    for (let i = 0; i < 4; i++) await page.keyboard.press("PageDown");
    const keys: number[][] = [];
    await row(`From a key press to its letter among ${words} words`, async () => {
      const times = await typeMs(page);
      keys.push(times);
      return times[KEYS / 2] ?? 0;
    });
    await row(`The slowest of ${KEYS} such keys`, async () => keys.pop()?.at(-1) ?? 0);
  }
  await kill();
  rmSync(folder, { recursive: true });
}

/** From the other scene, until the first words are painted. */
async function openSceneMs(page: Page, words: number): Promise<number> {
  await page.getByRole("treeitem", { name: "Vacía" }).click();
  await page.waitForTimeout(500);
  await page.evaluate(() => {
    addEventListener(
      "click",
      () => {
        const start = performance.now();
        const look = () => {
          const isShown = (document.querySelector(".mlv-manuscript__editor")?.textContent ?? "").length > 100;
          if (isShown) setTimeout(() => Object.assign(window, { openedMs: performance.now() - start }));
          else requestAnimationFrame(look);
        };
        requestAnimationFrame(look);
      },
      { capture: true, once: true },
    );
  });
  await page.getByRole("treeitem", { name: `Escena de ${words}` }).click();
  await page.waitForFunction(() => "openedMs" in window);
  return page.evaluate(() => {
    const { openedMs } = window as unknown as { openedMs: number };
    Reflect.deleteProperty(window, "openedMs");
    return openedMs;
  });
}

/** The fastest key first. */
async function typeMs(page: Page): Promise<number[]> {
  await page.evaluate(() => {
    const times: number[] = [];
    window.onkeydown = ({ timeStamp }) => {
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => times.push(performance.now() - timeStamp); // right after the frame was painted
        port2.postMessage(null);
      });
    };
    Object.assign(window, { keyTimes: times });
  });
  for (let i = 0; i < KEYS; i++) {
    await page.keyboard.press(i % 6 === 5 ? "Space" : "a");
    await page.waitForTimeout(25);
  }
  const times = await page.evaluate(() => (window as unknown as { keyTimes: number[] }).keyTimes);
  return times.sort((a, b) => a - b);
}

async function plantScenes(path: string): Promise<void> {
  const { store, manifest } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Quijote" });
  let { binder } = manifest;
  const parentId = findRoot(binder, "manuscript").id;
  for (const words of [0, ...WORDS]) {
    const made = createNode(binder, { kind: "text", title: words === 0 ? "Vacía" : `Escena de ${words}`, parentId });
    binder = made.binder;
    await store.saveDocument(newDocumentRecord(made.node.id, docFrom(...paragraphsOfQuijote(words), "")), 0);
  }
  await store.saveManifest({ ...manifest, binder }, manifest.rev);
  await store.close();
}
