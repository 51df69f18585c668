/*
 * Drives the sheet of a ficha in a real browser and compares it with the one text behind it. The
 * tests fill in fields, switch between form and text, move with Tab, and change name, summary and
 * kind. They also replace the text from a second device while the author types, and make a new
 * ficha after a first failure. Most start from the same ficha through openFicha().
 */
import { docFrom } from "@marlevo/core";
import { resizeWindow } from "@marlevo/kit/testing";
import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { createInitialWorkspace, useWorkspace } from "../../../state/workspace";
import { openText, startWriting, written } from "../startWriting.fixture";

beforeEach(() => useWorkspace.setState({ ...createInitialWorkspace(), inspectorOpen: true }));

const field = (name: string) => page.getByRole("textbox", { name, exact: true });
const button = (name: string) => page.getByRole("button", { name, exact: true });
const titles = () => [...document.querySelectorAll(".mlv-sheet h3")].map(({ textContent }) => textContent);

/**
 * Has words before the first field, two fields of the same title and two empty ones, and an order
 * that differs from that of a character's form.
 */
const FICHA = ["Antes de todo.", "## Miedos", "Las escaleras.", "## Aspecto", "Alta.", "## Miedos", "## Lema"];

/**
 * The kind is set before the ficha is selected, so the form opens arranged for a character.
 */
async function openFicha(lines = FICHA) {
  const novel = await startWriting({ Faro: ["Nadie."], "Biblia/inés": lines });
  novel.controller.setNodeInfo(novel.idOf("inés"), { loreKind: "character" });
  await novel.controller.select(novel.idOf("inés"));
  return novel;
}

test("a ficha is one text, whether its fields are filled in or written through", async () => {
  const { controller, getState, savedTextOf } = await openFicha();
  await expect.element(field("Texto sin campo")).toBeVisible();
  // The form puts Aspecto first, while the text saved below keeps Miedos before it.
  expect(titles()).toEqual(["Texto sin campo", "Aspecto", "Miedos", "Miedos", "Lema"]);
  await field("Aspecto").click();
  // The typed hyphen between blanks is saved as a dash.
  await userEvent.keyboard("{Control>}{End}{/Control} - Muy alta.{Enter}Pelirroja.");
  await field("Lema").click();
  await userEvent.keyboard("Nunca.");
  await field("Texto sin campo").click();
  // With the preamble emptied, the saved text begins with its first title.
  await userEvent.keyboard("{Control>}a{/Control}{Backspace}");
  // Titles count too: four of them, and seven words in the fields, two in the first Miedos, four
  // in Aspecto and one in Lema.
  expect(getState().words).toBe(11);
  await controller.settle();
  const text = "Miedos\nLas escaleras.\nAspecto\nAlta. — Muy alta.\nPelirroja.\nMiedos\nLema\nNunca.";
  expect(await savedTextOf("inés")).toBe(text);

  await button("Ver como texto").click();
  await expect.element(openText()).toHaveFocus();
  // Words typed above the first subtitle belong to no field, so the form shows them in the box for
  // the preamble, which also gets the keyboard.
  await userEvent.keyboard("Al principio.");
  expect(written()?.slice(0, 3)).toEqual(["Al principio.|", "## Miedos", "Las escaleras."]);
  await button("Ver como hoja").click();
  await expect.element(field("Texto sin campo")).toHaveFocus();
  await expect.element(field("Texto sin campo")).toHaveTextContent("Al principio.");
});

test("Tab leads through the fields, filled in or not", async () => {
  await openFicha();
  await field("Aspecto").click();
  // Three steps from Aspecto: Miedos, the empty second Miedos, Lema.
  await userEvent.keyboard("{Home}{Tab}{Tab}{Tab}Nunca.");
  await expect.element(field("Lema")).toHaveTextContent("Nunca.");
});

test("name, summary and kind are the same here and beside the sheet, and only what is typed is saved", async () => {
  const { controller, getState, idOf } = await openFicha();
  // Looked up by the new name, so it is called only after the renaming.
  const node = () => getState().manifest?.binder.find(({ id }) => id === idOf("Inés Arrieta"));
  await field("Nombre de la ficha").fill("  Inés Arrieta ");
  await userEvent.keyboard("{Enter}");
  // An empty name is not kept: once the field is left, the last one is back.
  await field("Nombre de la ficha").fill("");
  await field("Sinopsis").fill("Cartógrafa.\n\nSube al faro.");
  await expect.element(field("Nombre de la ficha")).toHaveValue("Inés Arrieta");
  await field("Epíteto o resumen").click();
  await expect.element(field("Epíteto o resumen")).toHaveValue("Cartógrafa.\n\nSube al faro.");
  // The summary was entered and left without typing, and its blank line must survive that.
  await field("Nombre de la ficha").click();
  expect(node()?.synopsis).toBe("Cartógrafa.\n\nSube al faro.");

  await field("Aspecto").click();
  await userEvent.keyboard("{Control>}{End}{/Control} Mucho.");
  // Another kind mounts the form anew in another order, and the words typed just before have to be
  // in it.
  await page.getByRole("combobox", { name: "Tipo" }).selectOptions("Lugar");
  await expect.poll(titles).toEqual(["Texto sin campo", "Miedos", "Aspecto", "Miedos", "Lema"]);
  await expect.element(field("Aspecto")).toHaveTextContent("Alta. Mucho.");
  await controller.settle();
});

// One field of the form and both lines of the head, since only the form is mounted anew when the
// text is replaced.
test.each([
  ["Lema", "Siempre. Muy alta."],
  ["Nombre de la ficha", "inés Muy alta."],
  ["Epíteto o resumen", " Muy alta."],
])("who writes in «%s» writes on there when another computer's text arrives", async (name, written) => {
  // A low window, so that the field can end up out of view when the form changes.
  await resizeWindow(1440, 500);
  const { controller, outside, idOf, getState } = await openFicha([...FICHA, "Siempre."]);
  const box = () => field(name).element() as HTMLTextAreaElement;
  await field(name).click();
  await userEvent.keyboard("{Control>}{End}{/Control} Muy");
  await controller.settle();
  const { loadKey } = getState().editing ?? {};
  const elsewhere = outside.otherDevice();
  const scene = await elsewhere.loadDocument(idOf("inés"));
  // Here Lema comes first and has a paragraph more, and slice(1, -1) drops the old preamble and
  // the old Lema. The caret therefore has to be found by field and words, not by its former
  // position.
  const content = docFrom("Antes.", "## Lema", "Nunca.", "Siempre. Muy", ...FICHA.slice(1, -1));
  await elsewhere.saveDocument({ ...scene, content }, scene.rev);
  await controller.settle();
  // A new load key tells that the other text has taken the place of this one; typing earlier would
  // go into the old form.
  await expect.poll(() => getState().editing?.loadKey).not.toBe(loadKey);
  await expect.element(field(name)).toBeInViewport();
  await userEvent.keyboard(" alta.");
  // A text field has a value, even an empty one; an editor has none, so its last paragraph is
  // read.
  expect(box().value ?? box().lastChild?.textContent).toBe(written);
});

test("a scene without fields stays a text, whatever its kind", async () => {
  // One paragraph and no subtitle: there is nothing to make a form of, though the kind is set.
  await openFicha(["Alta."]);
  await expect.element(openText()).toHaveTextContent("Alta.");
  expect(button("Ver como hoja").query()).toBeNull();
});

test("a new ficha is ready to be filled in, and one that could not be made can be tried again", async () => {
  const { getState, outside, savedTextOf } = await startWriting({ Faro: ["Nadie."] });
  await button("+ Ficha de la Biblia…").click();
  await resizeWindow(720, 450);
  const dialog = page.getByRole("dialog");
  await dialog.getByRole("combobox", { name: "Plantilla" }).selectOptions("Objeto");
  await expect.element(dialog).toHaveTextContent("Campos: Descripción, Origen");
  // A template alone is not enough; the name is still missing.
  await expect.element(button("Crear ficha")).toBeDisabled();
  await dialog.getByRole("textbox").fill("La   libreta");
  // The first try fails while saving the text. The dialog stays open with what was entered, and
  // Enter in the name field tries again.
  const works = outside.failing("saveDocument");
  await button("Crear ficha").click();
  await expect.poll(() => getState().notice?.key).toBe("notice.fichaFailed");
  works();
  await expect.element(button("Crear ficha")).toBeEnabled();
  await dialog.getByRole("textbox").click();
  await userEvent.keyboard("{Enter}");
  await expect.element(field("Descripción")).toHaveFocus();
  await expect.element(field("Descripción")).toBeInViewport({ ratio: 1 });
  await expect.element(dialog).not.toBeInTheDocument();
  // Exactly one, so the failed try left no second ficha behind; the blanks in the name are tidied
  // as well.
  expect(getState().manifest?.binder.filter(({ title }) => title === "La libreta")).toHaveLength(1);
  expect(getState().glossary).toMatchObject([{ term: "La libreta", category: "Objeto" }]);
  expect(await savedTextOf("La libreta")).toMatch(/^Descripción\n/);
});
