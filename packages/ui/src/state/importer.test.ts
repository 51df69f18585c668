import { contentPlainText } from "@marlevo/core";
import { expect, test } from "vitest";
import { openNovel } from "./openNovel.fixture";

async function openImport(
  texts: Readonly<Record<string, string>> = { "Uno.txt": "uno dos tres", "Mar/Dos.txt": "dos" },
) {
  const novel = await openNovel();
  for (const [name, text] of Object.entries(texts)) {
    await novel.outside.files.writeTextAtomic(`/textos/${name}`, text);
  }
  const { importer } = novel.controller;
  const step = () => novel.getState().importer?.step;
  return { ...novel, importer, step };
}

test("a folder comes in, shown open, and its words were not written today", async () => {
  const { controller, importer, getState, step, idOf, outside, type } = await openImport();
  controller.setDailyGoal(500);
  await importer.open();
  expect(step()).toBe("preview");
  await controller.select(idOf("El faro apagado"));
  type("Escrito mientras tanto");
  const release = outside.holding("runImport");
  const run = importer.start();
  importer.close();
  await expect.poll(step).toBe("running");
  await controller.addIdea("Un faro sin mar"); // its box opens over everything
  release();
  await run;

  expect(getState().importer).toMatchObject({ step: "report", result: { report: { totals: { imported: 2 } } } });
  const { manifest, expanded } = getState();
  expect(expanded).toContain(idOf("textos"));
  const day = manifest?.goals?.day?.baseline ?? 0;
  expect(await controller.settle()).toBe(true);
  const onDisk = await outside.otherDevice().getManifest();
  expect(onDisk.binder.map((node) => node.title)).toEqual(expect.arrayContaining(["Bandeja de ideas", "Uno", "Dos"]));
  expect(onDisk.goals?.day?.baseline).toBe(day);
  const { content } = await outside.otherDevice().loadDocument(idOf("Uno"));
  expect(contentPlainText(content)).toBe("uno dos tres");
});

test.each([
  ["text alone, into the manuscript", {}, { styles: "none", splitByChapters: false, detectChapterHeadings: false }],
  ["with styles, but fichas only in the Bible", { recognizeStyles: true, target: "notes" }, { splitByChapters: true }],
  ["as fichas", { target: "bible", wrapInRootFolder: false }, { lore: true, wrapInRootFolder: false }],
] as const)("%s", async (_how, settings, expected) => {
  const { importer, outside, getState } = await openImport();
  await importer.open();
  importer.setSettings(settings);
  importer.setAllIncluded(false);
  importer.toggleFile("/textos/Uno.txt");
  importer.toggleSplit("/textos/Uno.txt");
  await importer.start();
  const result = getState().importer?.step === "report" && getState().importer;
  const { options } = result && "result" in result ? result.result.report : { options: null };
  expect(options).toMatchObject(expected);
  expect(options).toMatchObject({ exclude: ["/textos/Mar/Dos.txt"], splitOverrides: { "/textos/Uno.txt": false } });
  if (!("lore" in expected)) expect(options).not.toHaveProperty("lore");
  expect(outside.callsOf("pickImportFolder")).toHaveLength(1);
});

test("a dialog that is cancelled or fails opens nothing, and a closed import does not come back", async () => {
  const { importer, outside, getState, step } = await openImport();
  outside.failing("pickImportFolder", "Sin diálogos")();
  const works = outside.failing("pickImportFolder", "Sin diálogos");
  await importer.open();
  expect(getState()).toMatchObject({ importer: null, notice: { key: "notice.openFailed" } });
  works();

  const release = outside.holding("scanImportFolder");
  const opening = importer.open();
  await expect.poll(step).toBe("scanning");
  importer.close();
  release();
  await opening;
  expect(getState().importer).toBeNull();

  outside.failing("scanImportFolder", "Disco quitado");
  await importer.open();
  expect(getState().importer).toMatchObject({ step: "failed", error: "Disco quitado" });
});

test("nothing is imported while something of the author's cannot be saved", async () => {
  const { controller, importer, outside, getState, idOf, type } = await openImport();
  await importer.open();
  outside.failing("saveDocument");
  await controller.select(idOf("El faro apagado"));
  type("Sin guardar");
  await importer.start();
  expect(getState().importer).toMatchObject({ step: "failed" });
  expect((await outside.otherDevice().getManifest()).binder.some((node) => node.title === "Uno")).toBe(false);
});
