/*
 * Exports a drawn map and a building plan as PNG files and judges them by the colour of a few
 * pixels. The story draws something in the middle of the sheet, saves it through the helper and
 * compares that spot with an empty corner. Colours are compared by difference and not by exact
 * value, so a slight change of tone does not break the test.
 */
import { join } from "node:path";
import sharp from "sharp";
import { expect } from "vitest";
import type { Author } from "./author";
import { story } from "./story";

story("a map and a house go into the book as pictures", { timeout: 120_000 }, async ({ author }) => {
  await author.createsProject("Las campanas");
  await author.clicks("Mapas");
  await author.clicks("+ Nuevo mapa dibujado");
  await author.types("Ardemar");
  await author.presses("Enter");
  await author.page.getByRole("button", { name: "Pincel" }).click();
  await author.page.getByRole("slider", { name: "Tamaño del pincel" }).fill("160");
  await author.page.getByRole("group", { name: "Dibujo del mapa" }).click(); // an island in the middle
  await author.clicks("Acercar"); // the picture shows the whole map all the same
  const map = await savesPicture(author, "Ardemar.png");
  // The brush click hit the middle of the sheet, which is pixel 1000, 650 in a picture of 2000 by
  // 1300; the corner was never painted.
  const [land, sea] = [map.colorAt(1000, 650), map.colorAt(40, 40)];
  expect(land.green).toBeGreaterThan(land.blue + 20);
  expect(sea.blue).toBeGreaterThan(sea.red + 20);

  await author.page.getByRole("combobox", { name: "Tipo de mapa" }).selectOption("Edificio");
  await author.page.getByRole("button", { name: "Cuarto", exact: true }).click();
  // Draws a room without the pointer: the keys start it, stretch it to the right and downwards and
  // finish it.
  for (const key of ["Enter", "Enter", "Shift+ArrowRight", "Shift+ArrowDown", "Enter"]) await author.presses(key);
  const house = await savesPicture(author, "Casa.png");
  // Two pixels right of the middle and 80 below it lies on the room's left wall, which must be
  // clearly darker than the ground.
  const [wall, ground] = [house.colorAt(1000 + 2, 650 + 80), house.colorAt(40, 40)];
  expect(ground.red - wall.red).toBeGreaterThan(100);
});

/** 2000 pixels wide: one for each unit of the sheet. */
async function savesPicture(author: Author, name: string) {
  await author.page.getByRole("combobox", { name: "Tamaño de la imagen" }).selectOption("2000 × 1300 px");
  const path = join(author.folder, name);
  // The answer to the file dialog has to be ready before the button that opens it is clicked.
  author.willChoose(path);
  await author.clicks("Guardar como imagen PNG…");
  // The printer is a program of its own.
  await author.page.getByText(`Guardado en ${path}`).waitFor({ timeout: 40_000 });
  // Without the alpha channel each pixel takes exactly three bytes, which colorAt counts on.
  const { data, info } = await sharp(path).removeAlpha().raw().toBuffer({ resolveWithObject: true });
  expect([info.width, info.height]).toEqual([2000, 1300]);
  return {
    colorAt(x: number, y: number) {
      // Rows lie one after another: for 1000, 650 the offset is 3 × (650 × 2000 + 1000) =
      // 3,903,000, and the next three bytes are red, green and blue.
      const [red = 0, green = 0, blue = 0] = data.subarray(3 * (y * info.width + x));
      return { red, green, blue };
    },
  };
}
