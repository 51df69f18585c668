import { spawnSync } from "node:child_process";
import { mkdirSync } from "node:fs";
import { join } from "node:path";
import { answerNextDialog } from "../e2e/application";
import { plantQuijote, quijoteChapters } from "./plantQuijote";
import { type Row, timed } from "./row";
import { startOnProject } from "./startOnProject";
import { textAppears } from "./textAppears";
import { typeLetters } from "./typeLetters";

/** The author turns a whole novel into a file, from the click to the report, and presses keys meanwhile. */
export default async function addRows(row: Row): Promise<void> {
  const { page, folder, end } = await startOnProject(plantQuijote);
  const deliveries = join(folder, "Entregas");
  mkdirSync(deliveries);
  await page.getByRole("button", { name: "Compilar" }).click();
  const dialog = page.getByRole("dialog");
  const slowestKeys: number[] = [];

  async function compile(format: "Word" | "EPUB"): Promise<number> {
    for (const each of ["Word", "EPUB"]) await dialog.getByRole("checkbox", { name: each }).setChecked(each === format);
    await dialog.getByLabel("Libro").selectOption(""); // the report of before goes
    answerNextDialog(folder, [deliveries]);
    const startedAt = performance.now();
    await dialog.getByRole("button", { name: "Compilar" }).click();
    await dialog.getByLabel("Autor o autora").focus();
    const keys = typeLetters(page, "a".repeat(10));
    await textAppears(page, "Listo.");
    const compileMs = performance.now() - startedAt;
    slowestKeys.push((await keys).at(-1) ?? 0);
    return compileMs;
  }

  await row("A novel of 400 scenes as a Word copy", () => compile("Word"));
  await row("The same as an e-book", () => compile("EPUB"));
  await row("The slowest of 10 keys meanwhile", async () => slowestKeys.pop() ?? 0);
  await end();
  await addPandoc(row);
}

/** What others take for the same, where it is installed. */
async function addPandoc(row: Row): Promise<void> {
  if (spawnSync("pandoc", ["--version"]).error) return;
  const input = quijoteChapters().flatMap(({ title, paragraphs }) => [`# ${title}`, ...paragraphs]);
  for (const format of ["docx", "epub"]) {
    await row(`The novel as ${format}, made by pandoc`, () =>
      timed(() => spawnSync("pandoc", ["-f", "markdown", "-t", format, "-o", "-"], { input: input.join("\n\n") })),
    );
  }
}
