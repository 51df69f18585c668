import { mkdirSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { LocalFolderStore } from "@marlevo/core";
import { answerNextDialog } from "../e2e/application";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";
import { quijoteChapters } from "./plantQuijote";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";
import { textAppears } from "./textAppears";
import { typeLetters } from "./typeLetters";

/** The author brings in a whole novel, a file for each chapter, and presses keys meanwhile. */
export default async function addRows(row: Row): Promise<void> {
  const { page, folder, end } = await startOnProject(async (path) => {
    const { store } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Novela" });
    await store.close();
  });
  const slowestKeys: number[] = [];
  let imports = 0;
  await row("A novel in 128 files, from the click to the report", async () => {
    answerNextDialog(folder, [writeNovel(join(folder, `textos ${++imports}`))]);
    await page.getByRole("button", { name: "Importar carpeta…" }).click();
    const start = page.getByRole("button", { name: /^Importar \d+ archivos/ });
    await start.waitFor();
    const startedAt = performance.now();
    await start.click();
    const keys = typeLetters(page, "a".repeat(20));
    await textAppears(page, "archivos importados");
    const importMs = performance.now() - startedAt;
    slowestKeys.push((await keys).at(-1) ?? 0);
    await page.getByRole("button", { name: "Cerrar" }).click();
    return importMs;
  });
  await row("The slowest of 20 keys meanwhile", async () => slowestKeys.pop() ?? 0);
  await end();
}

function writeNovel(folder: string): string {
  for (const { part, title, paragraphs } of quijoteChapters()) {
    mkdirSync(join(folder, part), { recursive: true });
    writeFileSync(join(folder, part, `${title}.md`), paragraphs.join("\n\n"));
  }
  return folder;
}
