/*
 * Drives the application to one writing place after another, so that a caller can pick an entry,
 * run its function and type at once. The entries build on a few helpers: one returns to a scene's
 * text, one makes a character sheet, one opens the laid-out pages. Several entries create an item
 * under the given name and then find it again by that name, which is why it must be new. The last
 * exported function tells whether the application says that everything typed so far is saved.
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import type { Author } from "../author";

/** Where an author writes. Each ends with the keyboard in a box, wherever the author was before; `name` is new each time. */
export const PLACES: readonly (readonly [string, (author: Author, name: string) => Promise<void>])[] = [
  ["a new scene", addsScene],
  ["a scene", goesOn],
  [
    "a note",
    async (author) => {
      await goesOn(author);
      // The shortcut is pressed with the cursor at the end of a scene, where goesOn leaves it; the
      // wait below keeps the caller from typing before the note's box is there.
      await author.presses("Control+Alt+n");
      await author.page.getByRole("textbox", { name: "Texto de la nota" }).waitFor();
    },
  ],
  [
    "a synopsis beside the text",
    async (author, name) => {
      await addsScene(author, name);
      // The button matches only while it is not pressed, so a panel that is already open is left
      // alone instead of being clicked shut.
      const panel = author.page.getByRole("button", { name: "Panel de la escena", pressed: false });
      if (await panel.isVisible()) await panel.click();
      await author.page.getByLabel("Sinopsis").click();
    },
  ],
  [
    "a card of the corkboard",
    async (author, name) => {
      await addsScene(author, name);
      await author.clicks("Corcho");
      // The card is found by the exact title of the scene just added; with a repeated title
      // Playwright would find two cards and refuse to click.
      await author.page
        .getByRole("article", { name, exact: true })
        .getByRole("button", { name: "Sin sinopsis" })
        .click();
    },
  ],
  [
    "a ficha with a picture",
    async (author, name) => {
      await addsFicha(author, name);
      await author.page.getByRole("button", { name: "Elegir una imagen…" }).first().click();
      // The file is written and announced before the click that asks for it.
      author.willChoose(drawing(author.folder, name));
      await author.clicks("Subir una nueva…");
      // Choosing a picture takes the keyboard elsewhere, and this click puts it back in a text
      // box.
      await author.page.getByRole("textbox", { name: "Miedos", exact: true }).click();
    },
  ],
  [
    "a definition",
    async (author, name) => {
      await addsFicha(author, name); // whose name becomes a word of the glossary
      await author.presses("Alt+2");
      await author.clicks(name);
      await author.page.getByRole("textbox", { name: "Definición" }).click();
    },
  ],
  [
    "an event",
    async (author, name) => {
      for (const keys of ["Alt+9", "Alt+8"]) await author.presses(keys); // a timeline may be open there
      await author.clicks("+ Nueva cronología");
      // The same two steps run twice: the first round names the timeline, the second its first
      // event.
      for (const words of [name, `Hecho de ${name}`]) {
        await author.types(words);
        await author.presses("Enter");
      }
      await author.page.getByRole("textbox", { name: "Nota" }).click();
    },
  ],
  [
    "a map",
    async (author, name) => {
      await author.presses("Control+Alt+m");
      await author.clicks("+ Nuevo mapa…");
      await author.clicks("+ Nuevo mapa dibujado");
      await author.types(name);
      await author.presses("Enter");
      await author.page.getByRole("button", { name: "Texto", exact: true }).click();
      await author.page.getByRole("group", { name: "Dibujo del mapa" }).click();
    },
  ],
  [
    "a frame on a page",
    async (author) => {
      await opensPages(author);
      await author.page.getByRole("button", { name: "Texto", exact: true }).first().click();
      // With the text tool chosen, the click on the page makes the frame. The position counts in
      // pixels from the page's top left corner; without it Playwright would click the centre.
      await author.page.getByRole("img", { name: "Página 1", exact: true }).click({ position: { x: 90, y: 300 } });
      await author.page.getByRole("textbox", { name: "Texto", exact: true }).waitFor();
    },
  ],
  [
    "the text on its page",
    async (author) => {
      await opensPages(author);
      await author.page.locator(".mlv-leaf [data-block]").first().click();
      // The click lands wherever the middle of the block is, so the cursor still has to go to the
      // end.
      await author.presses("Control+End");
    },
  ],
];

/** From any screen. */
export async function addsScene(author: Author, title: string): Promise<void> {
  await author.presses("Control+Alt+e");
  await author.addsScene(title);
}

/**
 * Answers for this moment only: isVisible does not wait, so false can simply mean that saving is
 * still under way, and a caller has to ask again.
 */
export async function isSaved(author: Author): Promise<boolean> {
  // The frame callback runs before the page is painted and the timeout inside it fires in a later
  // task, so the label is read after the page had a chance to react.
  await author.page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)))); // with the last key
  return author.page.getByText("Guardado", { exact: true }).first().isVisible();
}

async function addsFicha(author: Author, name: string): Promise<void> {
  await author.presses("Alt+1");
  await author.clicks("+ Nueva ficha de personaje");
  await author.types(name);
  await author.presses("Enter");
  await author.page.getByRole("textbox", { name: "Miedos", exact: true }).waitFor();
}

async function goesOn(author: Author): Promise<void> {
  await author.presses("Control+Alt+e");
  const text = author.page.getByRole("textbox", { name: "Texto de la escena" });
  // isVisible answers at once, without waiting for the box. Counting starts at 0, so nth(1) is the
  // second row of the outline.
  if (!(await text.isVisible())) await author.page.getByRole("treeitem").nth(1).click(); // a ficha is a form
  await text.click();
  await author.presses("Control+End");
}

async function opensPages(author: Author): Promise<void> {
  await goesOn(author);
  // Only the start of the button's name is fixed, hence the pattern.
  await author.page.getByRole("button", { name: /^Maquetar «/ }).click(); // all, or the folder of the scene
  // The pages count as open once the first block of text stands on one of them.
  await author.page.locator(".mlv-leaf [data-block]").first().waitFor();
}

/**
 * Writes a plain rectangle of 400 by 200 as an SVG and returns its path; a second call with the
 * same name would overwrite the first file.
 */
function drawing(folder: string, name: string): string {
  const path = join(folder, `${name}.svg`);
  writeFileSync(
    path,
    '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="200"><path d="M0 0h400v200H0z"/></svg>',
  );
  return path;
}
