import { createNode, docFrom, findRoot, LocalFolderStore, newDocumentRecord } from "@marlevo/core";
import type { Page } from "playwright-core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { clickToTextMs } from "./clickToTextMs";
import { paragraphsOfQuijote } from "./plantQuijote";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";
import { typeLetters } from "./typeLetters";

const WORDS = [2_000, 10_000, 150_000];
/** As dialogue makes them. */
const SHORT_PARAGRAPHS = 8000;
const FRAME_MS = 1000 / 60;
const LETTERS = "aaaaa ".repeat(10);

/** The author types in the middle of a scene, of a long chapter, and of a whole novel that was never divided into scenes. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject(plantScenes);
  for (const words of WORDS) {
    await row(`From a click to the text of ${words} words`, () => openSceneMs(page, words));
    await page.getByRole("textbox", { name: "Texto de la escena" }).click();
    for (let i = 0; i < 4; i++) await page.keyboard.press("PageDown");
    await addTypingRows(row, page, `among ${words} words`);
  }
  await page.getByRole("treeitem", { name: "Diálogo" }).click();
  await page.getByRole("textbox", { name: "Texto de la escena" }).click();
  await addTypingRows(row, page, `among ${SHORT_PARAGRAPHS} short paragraphs`);
  await row("From Enter to its line there", async () => (await typeLetters(page, "\n".repeat(9)))[4] ?? 0);
  await openEmptyField(page);
  await addTypingRows(row, page, "in an empty field");
  await end();
}

async function addTypingRows(row: Row, page: Page, place: string): Promise<void> {
  const lateShares: number[] = [];
  await row(`From a key press to its letter ${place}`, async () => {
    const times = await typeLetters(page, LETTERS);
    lateShares.push(times.filter((ms) => ms > FRAME_MS).length / times.length);
    return times[LETTERS.length / 2] ?? 0;
  });
  // Even an empty field misses some.
  await row("Such keys painted after their frame, in %", async () => 100 * (lateShares.pop() ?? 0));
}

/** From the other scene, until the first words are painted. */
async function openSceneMs(page: Page, words: number): Promise<number> {
  await page.getByRole("treeitem", { name: "Vacía" }).click();
  await page.waitForTimeout(500);
  const scene = page.getByRole("treeitem", { name: `Escena de ${words}` });
  return clickToTextMs(page, () => scene.click(), ".mlv-manuscript__editor");
}

/** What the engine itself needs on this machine. */
async function openEmptyField(page: Page): Promise<void> {
  await page.evaluate(() => {
    const field = document.createElement("p");
    field.contentEditable = "true";
    document.body.replaceChildren(field);
    field.focus();
  });
}

async function plantScenes(path: string): Promise<void> {
  const { store, manifest } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Quijote" });
  let { binder } = manifest;
  const parentId = findRoot(binder, "manuscript").id;
  const scenes: Record<string, readonly string[]> = {
    Vacía: [],
    Diálogo: Array.from({ length: SHORT_PARAGRAPHS }, (_, i) => `—Ya van ${i}.`),
    ...Object.fromEntries(WORDS.map((words) => [`Escena de ${words}`, paragraphsOfQuijote(words)])),
  };
  for (const [title, paragraphs] of Object.entries(scenes)) {
    const made = createNode(binder, { kind: "text", title, parentId });
    binder = made.binder;
    await store.saveDocument(newDocumentRecord(made.node.id, docFrom(...paragraphs, "")), 0);
  }
  await store.saveManifest({ ...manifest, binder }, manifest.rev);
  await store.close();
}
