import { join } from "node:path";
import sharp from "sharp";
import { expect } from "vitest";
import { story } from "./story";

story("a map goes into the book as a picture", async ({ author }) => {
  await author.createsProject("Las campanas");
  await author.clicks("Mapas");
  await author.clicks("+ Nuevo mapa dibujado");
  await author.types("Ardemar");
  await author.presses("Enter");
  await author.page.getByRole("combobox", { name: "Tamaño de la imagen" }).selectOption("2000 × 1300 px");
  const picture = join(author.folder, "Ardemar.png");
  author.willChoose(picture);
  await author.clicks("Guardar como imagen PNG…");
  // The printer is a program of its own.
  await author.page.getByText(`Guardado en ${picture}`).waitFor({ timeout: 40_000 });

  const { width, height } = await sharp(picture).metadata();
  expect([width, height]).toEqual([2000, 1300]);
  const [red, , blue] = (await sharp(picture).stats()).channels.map(({ mean }) => mean);
  expect(blue).toBeGreaterThan((red ?? 255) + 20); // the sea
});
