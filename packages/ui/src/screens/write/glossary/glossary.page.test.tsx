/*
 * Drives the glossary through the real page: words are sent from the text, explained, edited,
 * merged, deleted, searched for, set in italics and exported. Each test starts a project from
 * scene texts and then acts as an author would, or calls the controller where another source of
 * change is needed. Checks look at the page, at the store and at the calls that reach the outside,
 * which can be made to fail or to wait. Since saving and drawing are asynchronous, most checks on
 * the page poll.
 */
import { docFrom } from "@marlevo/core";
import { resizeWindow } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { createInitialWorkspace, useWorkspace } from "../../../state/workspace";
import { currentWriteEditor } from "../../../state/writeFocus";
import { openText, startWriting } from "../startWriting.fixture";

// The workspace store is shared by the whole module, so what one test leaves open would show in
// the next.
beforeEach(() => useWorkspace.setState(createInitialWorkspace()));

const button = (name: string) => page.getByRole("button", { name, exact: true });
const field = (name: string) => page.getByRole("textbox", { name, exact: true });
/**
 * The text of a row runs together, so a word without a meaning reads «Ardemarsin definir».
 */
const listed = () => [...document.querySelectorAll(".mlv-word-list li")].map(({ textContent }) => textContent);
/**
 * The mark and the italics may be nested either way round. A word that has the mark without the
 * italics is not counted.
 */
const marked = () =>
  [...document.querySelectorAll("em .mlv-glossary, .mlv-glossary em")].map((word) => word.textContent);
const card = () => page.getByRole("tooltip");

type Writing = Awaited<ReturnType<typeof startWriting>>;

/** The glossary's entries of a right click on the word at the caret, or the choice of one. */
async function rightClick({ outside }: Writing, choice?: string): Promise<readonly string[]> {
  // The menu is asked for without a real mouse event, so the word is the one at the caret. Entries
  // from other sources are dropped by their label, and without a choice nothing is run.
  const { items, run } = await outside.rightClick({ isEditable: true });
  const own = items.filter(({ label }) => label.includes("glosario"));
  const chosen = own.find(({ label }) => label === choice);
  if (chosen) run(chosen.id);
  return own.map(({ label }) => label);
}

test("a word is sent from the text, and the same or a similar one is asked about", async () => {
  const writing = await startWriting({ Faro: ["Ardemar, ARDEMAR, Ardemmar… y «Ardemar»."] });
  const { getState, idOf } = writing;
  expect(await rightClick(writing, "Enviar al glosario")).toEqual(["Enviar al glosario"]);
  // The same word stands again at the end, in quotes, and stays unmarked: sending marks the one
  // place it was sent from.
  await expect.poll(marked).toEqual(["Ardemar"]);
  expect(getState().glossary).toMatchObject([
    { term: "Ardemar", status: "undefined", firstSeen: { docId: idOf("Faro") } },
  ]);
  // The caret is still in the word, which now carries the mark of its own entry, so there is
  // nothing left to send.
  expect(await rightClick(writing)).toEqual(["Ver en el glosario"]);

  // The text begins at position 1, so ARDEMAR spans 10 to 17 and 12 lies inside it.
  currentWriteEditor()?.commands.setTextSelection(12);
  expect(await rightClick(writing, "Enviar al glosario")).toEqual(["Enviar al glosario", "Ver en el glosario"]);
  await expect
    .element(page.getByRole("dialog"))
    .toHaveTextContent("la misma, con otras mayúsculas o tildes · sin definir");
  // Capitals alone make no new word, so the dialog offers no way to create one.
  expect(button("Enviar como palabra nueva").query()).toBeNull();
  await expect.element(button("Es esta: usarla")).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await expect.poll(marked).toEqual(["Ardemar", "ARDEMAR"]);
  await expect.element(openText()).toHaveFocus();
  await new Promise((resolve) => setTimeout(resolve, 50)); // by then the editor has read where the page has its caret
  // The dialog had the focus in between; the caret must be back where it was and not at the start
  // of the text.
  expect(currentWriteEditor()?.state.selection.from).toBe(12);

  // Position 20 is behind the first letter of Ardemmar. Its double m makes it similar but not the
  // same, so it may become a word of its own.
  currentWriteEditor()?.commands.setTextSelection(20);
  await rightClick(writing, "Enviar al glosario");
  await button("Enviar como palabra nueva").click();
  await expect.poll(marked).toEqual(["Ardemar", "ARDEMAR", "Ardemmar"]);
  // Three words are marked but there are two entries, because ARDEMAR was tied to the first.
  expect(getState().glossary.map(({ term }) => term)).toEqual(["Ardemar", "Ardemmar"]);
});

test("a card tells what a marked word means: the survivor's after a merge, and a deleted one is a word like any other", async () => {
  const writing = await startWriting({ Faro: ["Ardemar dormía."] });
  const { controller, getState } = writing;
  await rightClick(writing, "Enviar al glosario");
  await expect.poll(marked).toEqual(["Ardemar"]);
  const word = page.getByText("Ardemar", { exact: true }).first();
  await userEvent.hover(word);
  await expect.element(card()).toHaveTextContent("ArdemarSin definir todavía.");
  await userEvent.hover(card()); // on its way there the pointer is on neither
  // Longer than the 250 ms after which the card hides, so it is still there only because entering
  // it stopped the delay.
  await new Promise((resolve) => setTimeout(resolve, 400));
  await expect.element(card()).toBeVisible();
  await userEvent.keyboard("a");
  await expect.element(card()).not.toBeInTheDocument();

  const city = (await controller.glossary.sendTerm("La Alta"))?.entry.id ?? "";
  await controller.glossary.updateEntry(city, { definition: docFrom("Ciudad.", "De bronce.") });
  // The first argument survives. The text still carries the id of the entry that was merged away,
  // and the card has to find the survivor through it.
  await controller.glossary.mergeInto(city, getState().glossary[0]?.id ?? "");
  // The pointer has to leave and come back, since the card is opened by movement over the word and
  // the key press closed it.
  await userEvent.unhover(word);
  await userEvent.hover(word);
  await expect.element(card()).toHaveTextContent("La AltaCiudad. De bronce.");
  await expect.element(word).toHaveStyle({ textDecorationLine: "underline" });
  await controller.glossary.trashEntry(city);
  await expect.element(card()).not.toBeInTheDocument();
  // The word keeps its place in the text; what goes is the look of a glossary word, along with its
  // card.
  await expect.element(word).toHaveStyle({ textDecorationLine: "none" });
});

test("what is typed about a word is saved to that word, and nothing else of it changes", async () => {
  const { controller, getState, outside } = await startWriting({ Faro: ["Ardemar dormía."] });
  const { glossary } = controller;
  for (const term of ["Ana, la Roja", "Reina", "Ardemar"]) await glossary.sendTerm(term);
  const [ana, queen] = getState().glossary.map(({ id }) => id);
  // Ana goes into Reina, so two of the three words are left without a meaning, which is the number
  // on the tab below.
  await glossary.mergeInto(queen ?? "", ana ?? "");
  const saved = () => outside.callsOf("saveGlossaryEntry").map(([entry]) => entry.id);
  // Sending and merging have saved entries already, so later checks look at what comes after this
  // point.
  const before = saved();

  glossary.openView();
  await expect
    .element(page.getByRole("button", { name: "Últimas sin definir (2)" }))
    .toHaveAttribute("aria-pressed", "true");
  // The word sent last stands first.
  await expect.poll(listed).toEqual(["Ardemarsin definir", "Reinasin definir"]);
  await page.getByRole("button", { name: /^Reina/ }).click();
  await field("Otras formas").click();
  await field("Categoría").click();
  // Going through the fields without a change must not save anything.
  expect(saved()).toEqual(before);
  // The known form «Ana, la Roja» has a comma of its own and must stay in one piece. The empty
  // part is dropped, and so is reina, which is the entry's own term in small letters.
  await field("Otras formas").fill("Ana, la Roja, , Reinita, reina");
  await field("Definición").click();
  await userEvent.keyboard("Manda en Ardemar.");
  await button("Borrar ficha").click({ delay: 100 }); // the word has got its first meaning before the button is let go
  await button("Cancelar").click();
  await page.getByRole("button", { name: /^Ardemar/ }).click();
  await controller.settle();
  // Ardemar's card was opened as well, so a save under the wrong id, or one without a change,
  // would show up here.
  expect(new Set(saved().slice(before.length))).toEqual(new Set([queen]));
  expect(getState().glossary[1]).toMatchObject({
    aliases: ["Ana, la Roja", "Reinita"],
    definition: docFrom("Manda en Ardemar."),
  });

  await field("Definición").click();
  await userEvent.keyboard("Ciudad.");
  await controller.settle(); // as when the window closes
  expect(getState().glossary[2]).toMatchObject({ status: "defined", definition: docFrom("Ciudad.") });
  // The tab for words without a meaning is still the chosen one, and both words now have theirs.
  expect(listed()).toEqual([]);
  await page.getByRole("combobox", { name: "Juntar con otra ficha" }).selectOptions("Reina");
  await button("Juntar").click();
  // After the merge the card shown is that of Reina, with Ardemar added behind the forms it
  // already had.
  await expect.element(field("Otras formas")).toHaveValue("Ana, la Roja, Reinita, Ardemar");
  await button("Borrar ficha").click();
  // The first press has moved the focus into the question, and Enter there backs out of it instead
  // of deleting.
  await userEvent.keyboard("{Enter}"); // a second press takes nothing away
  await expect.element(button("Borrar ficha")).toHaveFocus();
  await button("Borrar ficha").click();
  await button("Sí, borrar").click();
  // Two words were merged into Reina, so deleting her leaves the list empty.
  await expect.element(page.getByText("Aún no hay palabras.")).toBeInTheDocument();
  await expect.element(page.getByRole("searchbox", { name: "Buscar en el glosario" })).toHaveFocus();
});

test("a meaning that another computer wrote shows in the open card, and nothing typed meanwhile takes its place", async () => {
  const { controller, getState } = await startWriting({ Faro: ["Ardemar dormía."] });
  const { glossary } = controller;
  const id = (await glossary.sendTerm("Ardemar"))?.entry.id ?? "";
  glossary.openView(id);
  await field("Definición").click();
  await userEvent.keyboard("Ciudad.");
  await controller.settle();
  // Stands in for a change from elsewhere: it goes past the card, whose field still has the focus
  // but holds nothing unsaved.
  await glossary.updateEntry(id, { definition: docFrom("Ciudad de bronce.") });
  await expect.element(field("Definición")).toHaveTextContent("Ciudad de bronce.");
  await userEvent.keyboard("{Control>}{End}{/Control} Duerme.");
  // This time the field holds typing that is not saved yet. The change adds a second paragraph,
  // and the typed words must stay in the first.
  await glossary.updateEntry(id, { definition: docFrom("Ciudad de bronce.", "Arde en invierno.") });
  await expect.element(field("Definición")).toHaveTextContent("Ciudad de bronce. Duerme.Arde en invierno.");
  const indents = [...field("Definición").element().children].map((line) => getComputedStyle(line).textIndent);
  // The first paragraph stands flush and the one after it is indented.
  expect(indents).toEqual(["0px", "24px"]);
  await controller.settle();
  expect(getState().glossary[0]?.definition).toEqual(docFrom("Ciudad de bronce. Duerme.", "Arde en invierno."));
});

test("a word leads to where it stands, and a search that failed is no word without a place", async () => {
  const { controller, outside, getState, idOf } = await startWriting({ Faro: ["Nadie."], Mar: ["El mar, la Mar."] });
  const sea = (await controller.glossary.sendTerm("mar"))?.entry.id;
  const places = page.getByRole("region", { name: "Dónde aparece" });
  // The search fails until the returned function is called, so the card opens on the error and not
  // on a count of zero.
  const works = outside.failing("glossaryOccurrences");
  controller.glossary.openView(sea);
  await expect.element(places).toHaveTextContent("No se pudo buscar en las escenas.");
  works();
  // A new form changes what is asked, and that starts another search. It finds Nadie once and mar
  // twice, in either case of the letters, hence 3 in 2 scenes.
  await field("Otras formas").fill("nadie");
  await userEvent.keyboard("{Enter}");
  await expect.element(places).toHaveTextContent("Aparece 3 veces en 2 escenas.");
  await places.getByRole("button", { name: "Manuscrito / Mar" }).click();
  await expect.element(openText()).toHaveFocus();
  expect(getState().selectedId).toBe(idOf("Mar"));
  // Opening the place also starts a find in the scene, and the word there is lit up.
  await expect.element(page.getByText("mar", { exact: true }).first()).toHaveClass("mlv-find");
});

test("the words found in the manuscript are set in italics but for those left out", async () => {
  const { controller, getState, outside, savedTextOf, host, idOf } = await startWriting({
    Faro: ["El faro de Ardemar."],
    Mar: ["Otro faro."],
  });
  const { glossary } = controller;
  const city = (await glossary.sendTerm("Ardemar"))?.entry.id ?? "";
  await glossary.updateEntry(city, { category: "Lugar" });
  await glossary.sendTerm("faro");
  glossary.openView();
  // The preview has to read the scenes, so a failing load shows its message in the dialog, which
  // can still be closed with Escape.
  const works = outside.failing("loadDocument", "El disco no responde");
  await button("Poner en cursiva…").click();
  const dialog = page.getByRole("dialog");
  await expect.element(dialog).toHaveTextContent("El disco no responde");
  await userEvent.keyboard("{Escape}");
  works();

  await button("Poner en cursiva…").click();
  // Faro stands in both scenes and Ardemar in one of them, which makes 3.
  await expect.element(dialog).toHaveTextContent("3 apariciones sin cursiva en 2 escenas.");
  await page.getByRole("checkbox", { name: "Marcar o desmarcar la categoría Lugar" }).click();
  // Holding the snapshot back keeps the run unfinished long enough to look at the dialog while it
  // works.
  const release = outside.holding("createSnapshot");
  await button("Poner en cursiva 2 apariciones").click();
  await expect.element(button("Poniendo en cursiva…")).toBeDisabled();
  // Must have no effect during the run; the result is expected in this same dialog right
  // afterwards.
  await userEvent.keyboard("{Escape}");
  release();
  await expect.element(dialog).toHaveTextContent("Listo: 2 apariciones en 2 escenas.");
  await expect.element(button("Cerrar")).toHaveFocus();
  await userEvent.keyboard("{Enter}");
  await button("Volver al texto").click();
  await expect.element(openText()).toHaveFocus();
  // The open scene has both words, and Ardemar stays upright because its category was unticked.
  expect([...document.querySelectorAll(".ProseMirror em")].map((text) => text.textContent)).toEqual(["faro"]);
  expect(await savedTextOf("Mar")).toBe("Otro faro.");
  // The letters of the other scene are unchanged, and a snapshot of it has been made.
  expect(await host.listSnapshots(idOf("Mar"))).toHaveLength(1);
  expect(getState().notice).toBeNull();
});

test("the glossary goes to Word, with all its words or only those that have a meaning", async () => {
  const { controller, outside } = await startWriting({ Faro: ["Ardemar dormía."] });
  controller.glossary.openView();
  // There is nothing to export before the first word is sent.
  await expect.element(button("Exportar a Word…")).toBeDisabled();
  await controller.glossary.sendTerm("Ardemar");
  await button("Exportar a Word…").click();
  await page.getByRole("menuitem", { name: "Solo las que tienen definición" }).click();
  await expect.element(page.getByText("Listo: 1 palabra en /libros/Glosario.docx")).toBeVisible();
  // The menu choice has to arrive outside as this option, in a single call.
  expect(outside.callsOf("exportGlossaryDocx")).toEqual([[{ onlyDefined: true }]]);
});

test("the glossary has the keyboard where its button makes room for it", async () => {
  await startWriting({ Faro: ["Ardemar dormía."] });
  // With the inspector open and a window of 1100 px the glossary opens in a tight layout, and the
  // search field must still get the focus.
  useWorkspace.setState({ inspectorOpen: true });
  await resizeWindow(1100, 700);
  await button("Glosario").click();
  await expect.element(page.getByRole("searchbox", { name: "Buscar en el glosario" })).toHaveFocus();
});
