/*
 * Tests the dialog from the first letter typed to the saved text, on a small novel opened with the
 * real controller. openDialog shows the dialog and opens the replacer; the tests then act through
 * labels and keys. They cover leaving a scene out, the warning about longer words, and what
 * happens when a search fails or a replacement takes long.
 */
import { show } from "@marlevo/kit/testing";
import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { openNovel } from "../../state/openNovel.fixture";
import { ProjectContext } from "../../state/useProject";
import { ReplaceDialog } from "./ReplaceDialog";

/**
 * "sol" stands twice in Uno and, with a capital, once in Dos: 3 matches in 2 scenes, or 2 in 1
 * when case counts. Tres has none and must not be listed.
 */
const NOVEL = {
  Uno: ["El sol y el <b>sol</b>."],
  Dos: ["Sol de tarde."],
  Tres: ["Llueve."],
};

async function openDialog(find: string) {
  const novel = await openNovel(NOVEL);
  show(
    <ProjectContext value={novel.controller}>
      <ReplaceDialog />
    </ProjectContext>,
  );
  // The dialog renders nothing until the replacer is open, so it can be mounted first.
  novel.controller.replacer.open({ find });
  return novel;
}

const dialog = page.getByRole("dialog", { name: "Buscar y reemplazar" });
/**
 * Without `exact` a name also matches as part of a longer one, so "Reemplazar 2" would find
 * "Reemplazar 20".
 */
const button = (name: string) => dialog.getByRole("button", { name, exact: true });

test("the author sees where the text stands, leaves a scene out and replaces the rest", async () => {
  const { savedTextOf } = await openDialog("");
  await expect.element(button("Reemplazar 0")).toBeDisabled();
  // No field is clicked first, so this also shows that the search field has the focus when the
  // dialog opens.
  await userEvent.keyboard("sol");
  await expect.element(dialog).toHaveTextContent("3 coincidencias en 2 escenas.");
  // The tags are plain characters of the scene and have to be shown as such. Rendered as bold
  // text, they would be missing from the text content.
  await expect.element(dialog).toHaveTextContent("y el <b>sol</b>.");

  // Leaving out Dos takes its one match from the three, hence "Reemplazar 2" further down.
  await dialog.getByRole("checkbox", { name: "Incluir «Dos»" }).click();
  await dialog.getByRole("textbox", { name: "Reemplazar con" }).fill("luna");
  await dialog.getByRole("checkbox", { name: "Colocar cursiva" }).click();
  await button("Reemplazar 2").click();

  await expect.element(dialog).toHaveTextContent("Se reemplazaron 2 coincidencias en 1 escena.");
  await expect.element(button("Cerrar")).toHaveFocus();
  expect(await savedTextOf("Uno")).toBe("El luna y el <b>luna</b>.");
  expect(await savedTextOf("Dos")).toBe("Sol de tarde.");
  await userEvent.keyboard("{Enter}");
  await expect.element(dialog).not.toBeInTheDocument();
});

test("the author is warned before parts of other words are replaced", async () => {
  await openDialog("tar");
  // In "tarde" the match "tar" is followed by "de", so the whole word is given as the example.
  await expect.element(dialog).toHaveTextContent("partes de otras palabras, como «tarde»");
  await dialog.getByRole("checkbox", { name: "Solo palabras completas" }).click();
  await expect.element(dialog).toHaveTextContent("No hay coincidencias.");
  // The option for whole words is still on, and "sol" stands alone in all three places, so the
  // matches return without the warning.
  await dialog.getByRole("textbox", { name: "Buscar" }).fill("sol");
  await expect.element(dialog).toHaveTextContent("3 coincidencias en 2 escenas.");
  await expect.element(dialog).not.toHaveTextContent("otras palabras");
});

test("a search that fails can be tried again, and nothing can be done while texts are being changed", async () => {
  const { outside } = await openDialog("");
  const mend = outside.failing("previewReplace", "El disco no responde");
  await userEvent.keyboard("sol");
  await expect.element(dialog.getByRole("alert")).toHaveTextContent("No se pudo buscar: El disco no responde");
  mend();
  // Changing an option sends a new request, which is how a failed search is tried again. The "Sol"
  // of Dos no longer matches.
  await dialog.getByRole("checkbox", { name: "Distinguir mayúsculas" }).click();
  await expect.element(dialog).toHaveTextContent("2 coincidencias en 1 escena.");

  // Holds the replacement back until release(), so that the dialog can be looked at while it runs.
  const release = outside.holding("applyReplace");
  await button("Reemplazar 2").click();
  await expect.element(button("Reemplazando…")).toBeDisabled();
  await expect.element(button("Cancelar")).toBeDisabled();
  // Escape must do nothing during the run: the report can only take the focus below if the dialog
  // is still open.
  await userEvent.keyboard("{Escape}");
  release();
  await expect.element(button("Cerrar")).toHaveFocus();
});
