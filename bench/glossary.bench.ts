import {
  createNode,
  fichaContent,
  findRoot,
  LocalFolderStore,
  newDocumentRecord,
  newGlossaryEntry,
} from "@marlevo/core";
import type { Page } from "playwright-core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { clickToTextMs } from "./clickToTextMs";
import { longestFrameMs } from "./longestFrameMs";
import { plantQuijote, quijoteChapters } from "./plantQuijote";
import { type Row, timed } from "./row";
import { startOnProject } from "./startOnProject";
import { textAppears } from "./textAppears";

/** The author keeps a glossary beside a whole novel, and fills in the sheet of a character. */
export default async function addRows(row: Row): Promise<void> {
  for (const words of [300, 2000]) {
    const { page, end } = await startOnProject((path) => plantWorld(path, words));
    await row(`From a click to a glossary of ${words} words`, () => openGlossaryMs(page));
    await row("From a click to the card of the next of them", () => nextWordMs(page));
    if (words === 300) {
      await row("All of them looked for without italics in the novel", () => previewMs(page, timed));
      await row("The longest frame meanwhile", () => previewMs(page, (open) => longestFrameMs(page, open)));
      await row("From a click to a character sheet of 19 fields", () => openSheetMs(page));
    }
    await end();
  }
}

async function openGlossaryMs(page: Page): Promise<number> {
  await page.getByRole("treeitem", { name: "Vacía" }).click();
  await page.waitForTimeout(500);
  return clickToTextMs(page, () => page.getByRole("button", { name: "Glosario" }).click(), ".mlv-word-list ul");
}

async function nextWordMs(page: Page): Promise<number> {
  const next = page.locator(".mlv-word-list li:has([aria-current]) + li button, .mlv-word-list li:first-child button");
  await page.waitForTimeout(500);
  return clickToTextMs(page, () => next.last().click(), ".mlv-entry-card");
}

async function previewMs(page: Page, measure: (open: () => Promise<void>) => Promise<number>): Promise<number> {
  const ms = await measure(async () => {
    await page.getByRole("button", { name: "Poner en cursiva…" }).click();
    await textAppears(page, "apariciones sin cursiva");
  });
  await page.getByRole("button", { name: "Cancelar" }).click();
  return ms;
}

async function openSheetMs(page: Page): Promise<number> {
  await page.getByRole("treeitem", { name: "Vacía" }).click();
  await page.waitForTimeout(500);
  return clickToTextMs(page, () => page.getByRole("treeitem", { name: "Sancho" }).click(), ".mlv-sheet");
}

async function plantWorld(path: string, words: number): Promise<void> {
  await plantQuijote(path);
  const store = new LocalFolderStore(new NodeFileSystem(), path);
  const manifest = await store.open();
  const { binder } = manifest;
  const empty = createNode(binder, { kind: "text", title: "Vacía", parentId: findRoot(binder, "manuscript").id });
  const sancho = createNode(empty.binder, {
    kind: "text",
    title: "Sancho",
    parentId: findRoot(binder, "manuscript").id,
  });
  const content = fichaContent("character", [], { Aspecto: "Bajo y ancho.", Historia: "Labrador de buena voluntad." });
  await store.saveDocument(newDocumentRecord(sancho.node.id, content), 0);
  const named = sancho.binder.map((node) => (node === sancho.node ? { ...node, loreKind: "character" } : node));
  await store.saveManifest({ ...manifest, binder: named }, manifest.rev);
  const text = quijoteChapters().flatMap(({ paragraphs }) => paragraphs);
  const names = new Set(text.join("\n").match(/(?<=\p{L} )\p{L}{6,}/gu));
  for (const name of [...names].slice(0, words)) await store.saveGlossaryEntry(newGlossaryEntry(name), 0);
  await store.close();
}
