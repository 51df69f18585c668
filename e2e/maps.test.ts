/*
 * Draws a whole map with the mouse, names its parts and checks after a restart that they are all
 * listed. The helpers split the work: one drags the pointer over the sheet, one renames a thing
 * through the side panel and one reads which board is open. Each thing is named right after it is
 * drawn, because the panel finds it by its current label.
 */
import { expect } from "vitest";
import type { Author } from "./author";
import { story } from "./story";

const LONG = { timeout: 120_000 };

/**
 * Takes the page from the author at each call, so it also works after the restart. Exact names
 * keep "+ Nuevo mapa…" and "+ Nuevo mapa dibujado" apart.
 */
const button = ({ page }: Author, name: string) => page.getByRole("button", { name, exact: true });

story(
  "a continent is painted, named, given roads and towns, and a town opens its own map",
  LONG,
  async ({ author }) => {
    const { page } = author;
    await author.createsProject("Las campanas");
    await author.presses("Control+Alt+m");
    await button(author, "+ Nuevo mapa…").click();
    await button(author, "+ Nuevo mapa dibujado").click();
    await page.keyboard.insertText("Ardemar");
    await author.presses("Enter");

    await button(author, "Pincel").click();
    await page.getByRole("slider", { name: "Tamaño del pincel" }).fill("160");
    await draws(author, [0.35, 0.4], [0.6, 0.45], [0.5, 0.6]);
    await button(author, "Restar").click();
    await page.getByRole("slider", { name: "Tamaño del pincel" }).fill("40");
    await draws(author, [0.5, 0.95], [0.5, 0.65]); // a bay
    await names(author, "Tierra", "Ardemar");

    await button(author, "Camino").click();
    await draws(author, [0.35, 0.45], [0.45, 0.4], [0.6, 0.45]);
    await names(author, "Camino", "Camino del bronce");
    // Both places lie on the ends of the road, which runs from 0.35 to 0.6 at a height of 0.45.
    for (const [town, x] of [
      ["Ibarz", 0.35],
      ["Vado Hondo", 0.6],
    ] as const) {
      await button(author, "Lugar").click();
      await draws(author, [x, 0.45]);
      // The first town has its name before the second is drawn, so only one is without a name at a
      // time.
      await names(author, "Pueblo: sin nombre", town);
    }

    await button(author, "Crear el mapa de este lugar").click();
    // The new map belongs to the town placed last. Polling gives the app time to change boards.
    await expect.poll(() => boardName(author)).toBe("Vado Hondo");
    await button(author, "Ardemar").click(); // the way back, beside the name
    await expect.poll(() => boardName(author)).toBe("Ardemar");
    await author.closesAndReopensTheApp();
    await button(author, "Mapas").waitFor();
    await button(author, "Mapas").waitFor();
    await author.presses("Control+Alt+m");
    // From here on the page is asked from the author again, as the one taken at the start belongs
    // to the time before the restart.
    await author.page.keyboard.insertText("ardemar");
    await author.presses("Enter");
    const list = author.page.getByRole("complementary", { name: "Propiedades del mapa" });
    for (const thing of ["Tierra: Ardemar", "Camino: Camino del bronce", "Pueblo: Ibarz", "Pueblo: Vado Hondo"]) {
      await list.getByRole("button", { name: thing, exact: true }).waitFor();
    }
  },
);

/** In one stroke, through places given as parts of the sheet. */
async function draws({ page }: Author, ...way: readonly (readonly [number, number])[]): Promise<void> {
  // Measured at each stroke, as the places are fractions of the sheet's present size: 0.5 is its
  // middle, whatever the window. A sheet that is not visible has no box and ends the test.
  const sheet = await page.getByRole("group", { name: "Dibujo del mapa" }).boundingBox();
  if (!sheet) throw new Error("No hay mapa.");
  for (const [turn, [x, y]] of way.entries()) {
    // The pointer jumps to the first place and is pressed there; later stretches are cut into 12
    // moves, so the app gets a drag and not a leap. With a single place this amounts to a click.
    await page.mouse.move(sheet.x + x * sheet.width, sheet.y + y * sheet.height, { steps: turn === 0 ? 1 : 12 });
    if (turn === 0) await page.mouse.down();
  }
  await page.mouse.up();
}

/** By its line in the list of everything on the map. */
async function names(author: Author, thing: string, name: string): Promise<void> {
  const panel = author.page.getByRole("complementary", { name: "Propiedades del mapa" });
  await panel.getByRole("button", { name: thing, exact: true }).click();
  // Filling replaces the whole name, and Enter confirms it. The label in the list changes with it,
  // so a later call has to use the new one.
  await panel.getByRole("textbox", { name: "Nombre", exact: true }).fill(name);
  await author.presses("Enter");
}

function boardName({ page }: Author): Promise<string> {
  return page.getByRole("textbox", { name: "Nombre del tablero" }).inputValue();
}
