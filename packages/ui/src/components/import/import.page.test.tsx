/*
 * Runs the import dialog in a browser page against a project from a fixture, from the choice of
 * files to the report. openImport writes the texts into the outside files, shows the dialog and
 * then opens the importer, which reads that folder. The tests click as the author would and check
 * the Spanish texts on the page. Where a state would pass too quickly or a read has to fail, they
 * steer the fixture's outside.
 */
import type { Binder, ImportedFile, ImportReport, ProjectManifest } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { ImportDialog } from "./ImportDialog";
import { ImportReportView } from "./ImportReportView";

/**
 * Three of these can be imported: Uno.txt, Roto.md and Dos.txt. The other three are left out, and
 * the capitals in two extensions check that case doesn't matter.
 */
const TEXTS = {
  "Uno.txt": "- ¿Vienes?\n- No.",
  "Notas/Roto.md": "x",
  "Notas/Dos.txt": "Prólogo\nDos\nCapítulo 2\nTres",
  "portada.JPG": "x",
  "Notas/lista.xls": "x",
  "Notas/Cuatro.DOC": "x",
};

/**
 * Gives 0.txt to 1999.txt, one letter each: many more than fit in view, and enough steps to cancel
 * between.
 */
const MANY_TEXTS = Object.fromEntries(Array.from({ length: 2000 }, (_, i) => [`${i}.txt`, "a"]));

async function openImport(texts: Readonly<Record<string, string>> = TEXTS) {
  const novel = await openNovel();
  // The files have to be there before the importer opens, or the scan would not find them.
  for (const [name, text] of Object.entries(texts)) await novel.outside.files.writeTextAtomic(`/textos/${name}`, text);
  show(
    <ProjectContext value={novel.controller}>
      <ImportDialog />
    </ProjectContext>,
  );
  await novel.controller.importer.open();
  return novel;
}

/**
 * Locators look up their element each time they are used, so they can be made before a dialog
 * exists and stay valid from step to step.
 */
const dialog = page.getByRole("dialog");
const button = (name: string) => dialog.getByRole("button", { name, exact: true });
const checkbox = (name: string) => dialog.getByRole("checkbox", { name, exact: true });

test("the author looks through the files, chooses how they come in, and reads the report", async () => {
  const { outside, savedTextOf } = await openImport();
  // Set after the scan, so Roto.md is still offered as one of the three files and fails when the
  // import reads it.
  outside.files.fails = (operation, path) => operation === "read" && path.endsWith("Roto.md") && "EACCES";
  await expect.element(button("Importar 3 archivos")).toHaveFocus();
  await expect.element(dialog).toHaveTextContent("3 archivos para importar en 1 carpeta");
  // A .doc counts as a text that can't be read, so it is named in a fold that is already open. The
  // .xls and the .jpg are the 2 in the closed one, which has to be clicked.
  await expect.element(dialog.getByText("1 texto no se puede leer")).toBeVisible();
  await expect.element(dialog.getByText("Notas/Cuatro.DOC")).toBeVisible();
  await dialog.getByText("Se omitirán: 2").click();
  await expect.element(dialog).toHaveTextContent("Formato no soportado: 2 (.xls × 1, .jpg × 1)");

  // The split boxes are drawn only when styles are recognized, and the import starts in the text
  // mode.
  await expect.element(checkbox("Dividir Uno.txt por capítulos")).not.toBeInTheDocument();
  await dialog.getByRole("radio", { name: "Reconocer los estilos del archivo" }).click();
  await checkbox("Tratar «Capítulo 3», «Prólogo»… como título aunque no tengan estilo").click();
  await button("Desmarcar todos").click();
  await expect.element(button("Importar 0 archivos")).toBeDisabled();
  // An excluded file can't be split, so its second box is disabled along with it.
  await expect.element(checkbox("Dividir Uno.txt por capítulos")).toBeDisabled();
  await button("Marcar todos").click();
  // All three were ticked again, so this click takes Dos.txt out and leaves Uno.txt and Roto.md.
  await checkbox("Importar Notas/Dos.txt").click();
  await button("Importar 2 archivos").click();

  await expect.element(dialog).toHaveAccessibleName("Informe de la importación");
  // Roto.md fails, so one file is left, whose two words are "Vienes" and "No".
  await expect.element(dialog).toHaveTextContent("1 archivo importado · 1 escena · 2 palabras");
  await expect.element(dialog).toHaveTextContent("No se pudo leer · Notas/Roto.md");
  await expect.element(button("Cerrar")).toHaveFocus();
  // Changed dashes are not in LEFT_BEHIND, so this fold starts closed and must be opened first.
  await dialog.getByText("Lo que no se pudo traer").click();
  await expect.element(dialog).toHaveTextContent("2 guiones cortos de diálogo cambiados a raya");
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).not.toBeInTheDocument();
  // Each hyphen with its space has become a dash directly before the word.
  expect(await savedTextOf("Uno")).toBe("—¿Vienes?\n—No.");
});

test("the files whose notes and comments stay behind are named where the author sees them", async () => {
  const file = (name: string, count: number): ImportedFile => ({
    path: `/textos/${name}`,
    scenes: 1,
    words: 1,
    warnings: [{ code: "comments", count }],
  });
  const imported = [file("Uno.docx", 2), file("II/Dos.docx", 5)];
  // Empty totals are enough for the view: undefined > 0 is false, so the lines that depend on them
  // are left out. The cast below lets this partial report pass as a whole one.
  const nothing = { totals: {}, unchanged: [], changed: [], skipped: [] };
  const errors = [{ path: "/textos/Tres.docx", message: "Vacío.", warnings: [{ code: "insertedFiles", count: 1 }] }];
  const report = { ...nothing, sourcePath: "/textos", imported, errors } as unknown as ImportReport;
  show(
    <ImportReportView result={{ report, reportPath: null, manifest: { binder: [] as Binder } as ProjectManifest }} />,
  );
  // 2 and 5 comments are added up in the heading, while each file keeps its own number in the
  // list. Nothing is clicked, so the fold must have started open.
  await expect.element(page.getByText("7 comentarios (no se importan)")).toBeVisible();
  await expect.element(page.getByText("II/Dos.docx: 5")).toBeVisible();
  // The message of an error and the labels of its warnings are joined into one line.
  await expect.element(page.getByText("Vacío. 1 archivo insertado dentro de un .docx (no se importa)")).toBeVisible();
});

test("whoever imports a file again that is in the trash hears where it is", async () => {
  const { controller, idOf } = await openImport({ "Uno.txt": "Nadie." });
  await button("Importar 1 archivo").click();
  await button("Cerrar").click();
  // The item goes to the trash but still knows its source path, by which the second report finds
  // it.
  controller.trash(idOf("Uno"));
  // Nothing has changed in the folder, so the second import counts the file as unchanged instead
  // of bringing it in again.
  await controller.importer.open();
  await button("Importar 1 archivo").click();
  await expect.element(dialog).toHaveTextContent("1 está en la Papelera");
  await expect.element(dialog.getByText("Uno.txt")).toBeVisible();
});

test("an import that runs can be stopped and not closed", async () => {
  const { outside, controller } = await openImport(MANY_TEXTS);
  // Has to be set before the click. It holds the import back, so that the progress bar can be seen
  // at 0.
  const release = outside.holding("runImport");
  await button("Importar 2.000 archivos").click();
  await expect.element(button("Cancelar importación")).toHaveFocus();
  await expect.element(dialog.getByRole("progressbar", { name: "0 de 2.000 archivos" })).toBeVisible();
  // A running import gives the dialog no onClose, so Escape must have no effect.
  await userEvent.keyboard("{Escape}");
  await expect.element(dialog).toBeVisible();
  // Subscribed before the release, or the first progress could go by unnoticed. Cancelling after
  // one file leaves others pending for the report to count.
  const stop = controller.store.subscribe(({ importer }) => {
    if (importer?.step === "running" && importer.progress?.processed === 1) void controller.importer.cancel();
  });
  release();
  // How many are still pending depends on when the cancelling takes hold, so any number fits, with
  // the Spanish dot for thousands as in 1.999.
  await expect
    .element(dialog)
    .toHaveTextContent(/Importación cancelada. Lo ya importado quedó guardado. \([\d.]+ sin procesar\)/);
  stop();
});

test("only the files in sight are drawn, and the others are a scroll away", async () => {
  const { controller } = await openImport(MANY_TEXTS);
  const list = dialog.getByRole("list", { name: "Archivos" });
  await expect.element(list.getByRole("checkbox", { name: "Importar 0.txt" })).toBeInTheDocument();
  // In the text mode a row has one checkbox, so this counts rows: fewer than 40 of 2000.
  expect(list.getByRole("checkbox").elements().length).toBeLessThan(40);
  // Far beyond the 2000 × 40 = 80,000 px of the rows, so the browser stops at the end of the list.
  list.element().scrollTop = 1e6;
  await expect.element(checkbox("Importar 1999.txt")).toBeVisible();
  controller.importer.close();
});

test("a folder without anything to import says so", async () => {
  await openImport({ "foto.png": "x" });
  await expect.element(dialog).toHaveTextContent("No hay nada que importar en esta carpeta");
  // The one picture is left out by the scan, so the count is 0. Without files the settings are not
  // drawn either.
  await expect.element(button("Importar 0 archivos")).toBeDisabled();
  await expect.element(dialog.getByRole("group", { name: "Opciones" })).not.toBeInTheDocument();
});
