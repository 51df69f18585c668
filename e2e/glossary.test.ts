/*
 * Follows a glossary entry from the text to its definition and back, and a character sheet between
 * its form and its text view. Both stories restart the app between writing and checking, so what
 * they read at the end has been stored. The first merges two entries and expects one word to show
 * the definition written for the other. The second edits the same field from both views and
 * expects one shared content.
 */
import { expect } from "vitest";
import { story } from "./story";

story("a word explains itself in the text, also once it is one with another", async ({ author }) => {
  // An exact match compares an element's whole text, so the word is found only where the editor
  // gives it an element of its own, not inside a plain sentence.
  const restsOn = (word: string) => author.page.locator(".ProseMirror").getByText(word, { exact: true }).hover();
  await author.createsProject("El faro");
  await author.addsScene("Uno");
  await author.types("Ardemar dormía bajo la nieve.");
  await author.rightClicks("Texto de la escena");
  await author.chooses("Enviar al glosario");
  await restsOn("Ardemar");
  await author.sees("Sin definir todavía.");

  await author.clicks("Abrir ficha");
  await author.page.getByRole("textbox", { name: "Definición" }).click();
  await author.types("Ciudad de fundidores.");
  await author.closesAndReopensTheApp();
  await author.sees("dormía bajo la nieve.");
  await author.presses("Control+End");
  // The leading space keeps the new word apart from the full stop before it; the context menu key
  // then acts at the caret, without the pointer.
  await author.types(" Brisel");
  await author.presses("ContextMenu");
  await author.chooses("Enviar al glosario");
  await author.clicks("Glosario (1 sin definir)");
  await author.clicks("Brisel");
  // Brisel is joined to Ardemar, which alone has a definition, so resting on Brisel afterwards
  // must show Ardemar's text.
  await author.page.getByRole("combobox", { name: "Juntar con otra ficha" }).selectOption("Ardemar");
  await author.clicks("Juntar");
  await author.clicks("Volver al texto");
  await restsOn("Brisel");
  await author.sees("Ciudad de fundidores.");
});

story("a character is filled in as a form and written on as a text, and it is the same ficha", async ({ author }) => {
  const field = (name: string) => author.page.getByRole("textbox", { name, exact: true });
  await author.createsProject("El faro");
  await author.clicks("Ficha de la Biblia");
  await author.types("Inés Arrieta");
  await author.presses("Enter");
  // Waits until the field is both present and focused; otherwise the name typed next could land
  // elsewhere.
  await field("Nombre completo").and(author.page.locator(":focus")).waitFor();
  await author.types("Inés Arrieta Sola");
  await field("Miedos").click();
  await author.types("Las escaleras de caracol.");
  await author.clicks("Ver como texto");
  // In the text view a label is followed by its value, and the third line is already the next
  // label, since that field comes next.
  expect((await author.readsScene()).slice(0, 3)).toEqual(["Nombre completo", "Inés Arrieta Sola", "Apodos y títulos"]);
  await author.page.getByText("Las escaleras de caracol.").click();
  await author.presses("End");
  await author.types(" Y el mar.");
  await author.closesAndReopensTheApp();
  for (const name of ["Biblia", "Inés Arrieta"]) await author.page.getByRole("treeitem", { name }).click();
  await author.sees("Las escaleras de caracol. Y el mar.");
  expect(await field("Miedos").textContent()).toBe("Las escaleras de caracol. Y el mar.");
});
