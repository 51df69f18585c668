/*
 * Drives the compile and export dialogs in a browser over a novel from the fixture, and checks
 * both what the author sees and which calls reached the outside. `openDialogs` puts both dialogs
 * in one project context, and each test opens the one it needs through the workspace store. That
 * store outlives a test, so it is set back before each one.
 */
import { findRoot } from "@marlevo/core";
import { show } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { createInitialWorkspace, useWorkspace } from "../../state/workspace";
import { CompileDialog } from "./CompileDialog";
import { ExportDialog } from "./ExportDialog";

/**
 * A locator is resolved anew at each use, so these can be made before a dialog is on the screen.
 */
const dialog = page.getByRole("dialog");
const button = (name: string) => dialog.getByRole("button", { name, exact: true });
const field = (name: string) => dialog.getByRole("textbox", { name });

beforeEach(() => useWorkspace.setState(createInitialWorkspace()));

async function openDialogs() {
  const novel = await openNovel();
  show(
    <ProjectContext value={novel.controller}>
      <CompileDialog />
      <ExportDialog />
    </ProjectContext>,
  );
  return novel;
}

test("the book at hand is compiled, under the title and the name that the author gives it", async () => {
  const { controller, getState, idOf, outside } = await openDialogs();
  // This scene lies in "El invierno", so the dialog has to open with that book and its title, not
  // with the whole manuscript.
  await controller.select(idOf("Marea baja"));
  useWorkspace.getState().setCompileOpen(true);
  const book = dialog.getByRole("combobox", { name: "Libro" });
  await expect.element(book).toHaveFocus();
  await expect.element(field("Título")).toHaveValue("El invierno");
  await book.selectOptions("Todo el Manuscrito");
  await expect.element(field("Título")).toHaveValue("El faro");
  await book.selectOptions("La llegada");
  await field("Título").fill("La luz");
  // The spaces at both ends are gone in the recorded call and in the manifest, both checked below.
  await field("Autor o autora").fill(" Ana Ruiz ");

  await dialog.getByRole("checkbox", { name: "Word (.docx)" }).click();
  await dialog.getByRole("checkbox", { name: "EPUB" }).click();
  await expect.element(button("Compilar")).toBeDisabled();
  await dialog.getByRole("checkbox", { name: "EPUB" }).click();
  // The call stays unanswered until `release()`, which makes the working state last long enough to
  // be looked at.
  const release = outside.holding("compileBook");
  await button("Compilar").click();
  await expect.element(button("Compilando…")).toBeDisabled();
  // While it works the dialog has no close handler, so Escape must leave it standing.
  await userEvent.keyboard("{Escape}");
  await expect.element(button("Cerrar")).toBeDisabled();
  release();

  await expect
    .element(dialog.getByRole("status"))
    .toHaveTextContent(/EPUB: .*Libro.epub \(2 capítulos, 101 palabras\)/);
  // The button is mounted anew when the work ends and takes the focus, which a disabled button
  // could not keep.
  await expect.element(button("Compilar")).toHaveFocus();
  expect(outside.callsOf("compileBook")).toEqual([
    [{ rootId: idOf("La llegada"), title: "La luz", author: "Ana Ruiz", word: false, epub: true }],
  ]);
  expect(getState().manifest?.author).toBe("Ana Ruiz");

  // The second attempt fails, and the dialog must tell why and still let itself be closed.
  outside.failing("compileBook");
  await button("Compilar").click();
  await expect.element(dialog.getByRole("alert")).toHaveTextContent("No se pudo compilar el libro: ");
  await button("Cerrar").click();
  await expect.element(dialog).not.toBeInTheDocument();
});

test("the PDF for the press is made from the pages of the book, which is laid out first", async () => {
  const { controller, getState, idOf } = await openDialogs();
  await controller.select(idOf("Marea baja"));
  useWorkspace.getState().setCompileOpen(true);
  // A title other than the book's own is handed on as the name of the new layout, as checked
  // below.
  await dialog.getByRole("textbox", { name: "Título" }).fill("El invierno más largo");
  await button("Maquetar este libro y exportar el PDF…").click();
  await expect.element(dialog).not.toBeInTheDocument();
  const [layout] = getState().layouts;
  expect(layout?.title).toBe("El invierno más largo");
  expect(useWorkspace.getState()).toMatchObject({ mode: "layout", layoutId: layout?.id, pdfRequested: true });
  // Opened again, the dialog finds the layout and offers its PDF instead of laying the book out.
  useWorkspace.getState().setCompileOpen(true);
  await expect.element(button("Exportar el PDF de imprenta…")).toBeVisible();
  await button("Cerrar").click();

  const { binder } = getState().manifest ?? { binder: [] };
  const whole = await controller.layouts.bring(findRoot(binder, "manuscript").id);
  useWorkspace.getState().setLayoutId(whole?.id ?? null); // the selected scene still lies in one part of it
  useWorkspace.getState().setCompileOpen(true);
  // "El faro" is the project's title. Had the selected scene decided, and not the layout in view,
  // this would be "El invierno".
  await expect.element(dialog.getByRole("textbox", { name: "Título" })).toHaveValue("El faro");
});

test("the open scene goes to Word, or those around it that the author ticks", async () => {
  const { controller, idOf, outside } = await openDialogs();
  await controller.select(idOf("Marea baja"));
  useWorkspace.getState().setExportOpen(true);
  await expect.element(dialog.getByRole("radio", { name: "Solo esta escena: Marea baja" })).toBeChecked();
  await button("Exportar a Word…").click();
  await expect.element(dialog.getByRole("status")).toHaveTextContent("Listo: 1 escena, 27 palabras.");

  await dialog.getByRole("radio", { name: "Escenas que elija de «El invierno»" }).click();
  const list = dialog.getByRole("group", { name: "Escenas para exportar" });
  // The open scene is ticked from the start, which makes one of the three in its folder.
  await expect.element(list).toHaveTextContent("1 de 3");
  await list.getByRole("checkbox", { name: "Carta sin sello" }).click();
  await button("Exportar a Word…").click();
  await button("Ninguna").click();
  await expect.element(button("Exportar a Word…")).toBeDisabled();
  // "Carta sin sello" was ticked last but goes first, as the list has it. With a second scene the
  // title changes from that of the scene to that of the folder.
  expect(outside.callsOf("exportScenesDocx")).toEqual([
    [[idOf("Marea baja")], "Marea baja"],
    [[idOf("Carta sin sello"), idOf("Marea baja")], "El invierno"],
  ]);
});

test("the fichas that a screen chose are all ticked, and forgotten with the dialog", async () => {
  const { controller, idOf, outside } = await openDialogs();
  await controller.select(idOf("Marea baja"));
  // Eleven characters thirty times make 330, so the title must arrive cut to 200.
  const title = "Personajes ".repeat(30);
  useWorkspace
    .getState()
    .setExportScope({ label: "Personajes", title, sceneIds: [idOf("Puerto Viento"), idOf("Inés Arrieta")] });
  useWorkspace.getState().setExportOpen(true);
  // The locator has to match a single element, so this also shows that the open scene gets no
  // radio of its own under a scope.
  await expect.element(dialog.getByRole("radio")).toHaveAccessibleName("Fichas que elija de «Personajes»");
  await expect.element(dialog.getByRole("group")).toHaveTextContent("2 de 2");
  await button("Exportar a Word…").click();
  await expect.element(dialog.getByRole("status")).toHaveTextContent("Listo: 2 fichas");
  // The two ids were given the other way round, and arrive in binder order.
  expect(outside.callsOf("exportScenesDocx")).toEqual([
    [[idOf("Inés Arrieta"), idOf("Puerto Viento")], title.slice(0, 200)],
  ]);
  // Closing must also drop the scope, or the next opening would still offer these fichas.
  await userEvent.keyboard("{Escape}");
  expect(useWorkspace.getState().exportScope).toBeNull();
});
