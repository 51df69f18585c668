import { type BinderNode, createMeta, findRoot, LocalFolderStore } from "@marlevo/core";
import type { Page } from "playwright-core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";

const SCENES = 400;
const STATUSES = ["Idea", "Borrador", "En revisión", "Final", undefined];

/** The author lays out a whole novel on the corkboard and drags a card over others. A screen shows a frame every 16.7 ms. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject(plantScenes);
  await row(`From a click to a corkboard of ${SCENES} cards`, () => openMs(page));
  await row("The longest frame while a card is dragged over others", () => longestFrameOfDragMs(page));
  await end();
}

async function openMs(page: Page): Promise<number> {
  await page.getByRole("button", { name: "Escribir" }).click();
  await page.waitForTimeout(300);
  await page.evaluate(() => {
    addEventListener(
      "click",
      () => {
        const start = performance.now();
        const look = () => {
          const isShown = document.querySelector("article");
          if (isShown) setTimeout(() => Object.assign(window, { openedMs: performance.now() - start }));
          else requestAnimationFrame(look);
        };
        requestAnimationFrame(look);
      },
      { capture: true, once: true },
    );
  });
  await page.getByRole("button", { name: "Corcho" }).click();
  await page.waitForFunction(() => "openedMs" in window);
  return page.evaluate(() => {
    const { openedMs } = window as unknown as { openedMs: number };
    Reflect.deleteProperty(window, "openedMs");
    return openedMs;
  });
}

/** Over three cards and back, and let go beside the last one. */
async function longestFrameOfDragMs(page: Page): Promise<number> {
  const boxes = await page
    .getByRole("article")
    .evaluateAll((cards) => cards.slice(0, 4).map((card) => card.getBoundingClientRect().toJSON()));
  const [first, ...others] = boxes.map(({ x, y, width }) => ({ x: x + width / 2, y: y + 40 }));
  if (!first) throw new Error("There are no cards.");
  await page.mouse.move(first.x, first.y);
  await page.mouse.down();
  const longest = page.evaluate(async () => {
    const nextFrame = () => new Promise<number>((resolve) => requestAnimationFrame(resolve));
    const frames = [await nextFrame()];
    while (frames.length < 60) frames.push(await nextFrame());
    return Math.max(...frames.map((time, i) => time - (frames[i - 1] ?? time)));
  });
  for (const { x, y } of [...others, ...others.toReversed()]) await page.mouse.move(x + 20, y, { steps: 8 });
  await page.mouse.up();
  return longest;
}

async function plantScenes(path: string): Promise<void> {
  const { store, manifest } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Saga" });
  const parentId = findRoot(manifest.binder, "manuscript").id;
  const scenes = Array.from({ length: SCENES }, (_, i): BinderNode => {
    return {
      ...createMeta(),
      kind: "text",
      title: `Escena ${i + 1}`,
      parentId,
      order: i,
      words: 0,
      status: STATUSES[i % STATUSES.length],
      synopsis: "Toca el bronce con las yemas y dice un nombre que nadie pronuncia desde hace cuarenta años.",
      tags: ["Oreste", "campana muda"],
    };
  });
  await store.saveManifest({ ...manifest, binder: [...manifest.binder, ...scenes] }, manifest.rev);
  await store.close();
}
