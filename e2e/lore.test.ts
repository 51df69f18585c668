/*
 * Fills a family tree, a timeline and a map with many entries and then finds one of them by
 * searching from the text. Each story makes a scene and a board, adds the entries one by one,
 * looks one up and opens the board from the result. The checks then read the board itself: the
 * rows of the tree, the date of the event or the name of the pin. The shared helpers rely on the
 * scene being called "Uno".
 */
import { writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect } from "vitest";
import type { Author } from "./author";
import { story } from "./story";

/**
 * Name and parent. Parents stand before their children, because a parent must already be on the
 * board to be chosen. The order also serves the check of the rows.
 */
const FAMILY = [
  ["Ciriaco Solvane", null],
  ["Dimas Solvane", "Ciriaco Solvane"],
  ["Lázaro Solvane", "Ciriaco Solvane"],
  ["Iria Solvane", "Dimas Solvane"],
  ["Teo Oteiza", "Iria Solvane"],
] as const;

/** Many things are made one by one, as an author does. */
const LONG = { timeout: 240_000 };

/** From the text, without the pointer. */
async function looksUp(author: Author, name: string): Promise<void> {
  await author.clicks("Escribir");
  await author.opensScene("Uno");
  // The shortcut leaves the keyboard in the search, so the name can be typed at once.
  await author.presses("Alt+9");
  await author.types(name);
}

async function makesBoard(author: Author, section: string, button: string, name: string): Promise<void> {
  await author.presses(section);
  await author.clicks(button);
  await author.types(name);
  await author.presses("Enter");
  // The name box of the board shows that it is open; callers begin to type right after this.
  await author.page.getByRole("textbox", { name: "Nombre del tablero" }).waitFor();
}

story("a family of four generations is found from the scene in which one of them stands", LONG, async ({ author }) => {
  const { page } = author;
  await author.createsProject("Las campanas");
  await author.addsScene("Uno");
  await author.types("Teo Oteiza no había oído nunca una campana.");
  await makesBoard(author, "Alt+4", "+ Nuevo árbol genealógico", "Casa de Solvane");
  for (const [name, parent] of FAMILY) {
    await author.types(name);
    await author.presses("Enter");
    // The founder has no parent, so there is nothing to link and the next name can follow.
    if (!parent) continue;
    await page.getByRole("combobox", { name: "Tipo de vínculo" }).selectOption("Hijo o hija de");
    await page.getByRole("combobox", { name: "Con quién" }).selectOption(parent);
    await page.getByRole("button", { name: "Vincular", exact: true }).click();
    // Linking took the focus away; the next name needs it back in this box.
    await page.getByRole("textbox", { name: "Nombre nuevo" }).click();
  }

  await author.closesAndReopensTheApp();
  await looksUp(author, "teo");
  await author.clicks("Casa de Solvane");
  const heights = await Promise.all(
    FAMILY.map(
      async ([name]) => (await author.page.getByRole("button", { name: `Elemento ${name}` }).boundingBox())?.y,
    ),
  );
  // Rounding and the set merge people of equal height: Dimas and Lázaro share a row, so five
  // people give four rows.
  const rows = [...new Set(heights.map((y) => Math.round(y ?? 0)))];
  expect(rows).toHaveLength(4);
  // The rows keep the order of FAMILY, so ascending values mean that each generation stands below
  // its parents.
  expect(rows).toEqual(rows.toSorted((a, b) => a - b));
});

story(
  "a history of two hundred events is written without the pointer, and one of them found",
  LONG,
  async ({ author }) => {
    await author.createsProject("Las campanas");
    await author.addsScene("Uno");
    await makesBoard(author, "Alt+8", "+ Nueva cronología", "Historia del bronce");
    for (let year = 1; year <= 200; year++) {
      // Inserts the text in one go instead of key by key, which matters with 400 entries. Tab
      // leads on to the date, and Enter to the next event.
      await author.page.keyboard.insertText(`Se funde la campana ${year}`);
      await author.presses("Tab");
      await author.page.keyboard.insertText(`Año ${year}`);
      await author.presses("Enter");
    }
    await looksUp(author, "campana 173");
    await author.clicks("Historia del bronce");
    expect(await author.page.getByRole("textbox", { name: "Fecha en tu calendario" }).last().inputValue()).toBe(
      "Año 173",
    );
  },
);

story(
  "fifty places are pinned on a picture, by mouse and by keyboard, and one of them found",
  LONG,
  async ({ author }) => {
    await author.createsProject("Las campanas");
    await author.addsScene("Uno");
    await makesBoard(author, "Alt+7", "+ Nuevo mapa", "Ardemar");
    const picture = join(author.folder, "ardemar.svg");
    writeFileSync(
      picture,
      '<svg xmlns="http://www.w3.org/2000/svg" width="800" height="500"><path d="M0 0h800v500H0z"/></svg>',
    );
    await author.clicks("Elegir la imagen del mapa…");
    author.willChoose(picture);
    await author.clicks("Subir una nueva…");

    const map = author.page.getByRole("img", { name: "Ardemar" });
    const { width = 0, height = 0 } = (await map.boundingBox()) ?? {};
    for (let i = 0; i < 25; i++) {
      // A grid of five by five, kept off the edges by dividing into sixths. For i = 6 the column
      // is 1 and the row is 1, so "Torre 7" stands at a third of the width and a third of the
      // height.
      await map.dblclick({ position: { x: (width * ((i % 5) + 1)) / 6, y: (height * (Math.floor(i / 5) + 1)) / 6 } });
      await author.page.keyboard.insertText(`Torre ${i + 1}`);
      await author.presses("Enter");
    }
    for (let i = 0; i < 25; i++) {
      await author.page.getByRole("button", { name: "Colocar pin" }).focus();
      // Places a pin by keyboard and moves it left by zero to four steps, depending on i, so that
      // these pins don't all stay on one spot.
      for (const key of ["Enter", "Enter", ...Array(i % 5).fill("Shift+ArrowLeft")]) await author.presses(key);
    }

    await author.closesAndReopensTheApp();
    // "torre 7" fits one pin only, since "Torre 17" does not contain it.
    await looksUp(author, "torre 7");
    await author.clicks("Ardemar");
    expect(await author.page.getByRole("textbox", { name: "Nombre del pin" }).inputValue()).toBe("Torre 7");
    // 25 pins by mouse and 25 by keyboard. The pattern is tied to the start of the name, so the
    // button "Colocar pin" is not counted.
    await expect.poll(() => author.page.getByRole("button", { name: /^Pin / }).count()).toBe(50);
  },
);
