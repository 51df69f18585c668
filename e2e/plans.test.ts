/*
 * Plays an author who draws maps, once by hand with exact measures and once from a generated
 * proposal. Both stories begin with opensMaps, which leaves a fresh project with its maps open.
 * Controls are found by role and Spanish label, and a locator is looked up again at each use, so
 * it still works after the app was restarted. Places on the sheet are written in metres and become
 * pixels just before the pointer goes there.
 */
import type { Locator } from "playwright";
import { expect } from "vitest";
import type { Author } from "./author";
import { story } from "./story";

const sheet = ({ page }: Author): Locator => page.getByRole("group", { name: "Dibujo del plano" });
/**
 * Without exact, Playwright ignores case and also accepts a name that is part of a longer one, so
 * one lookup could hit several buttons.
 */
const button = ({ page }: Author, name: string) => page.getByRole("button", { name, exact: true });
const field = ({ page }: Author, name: string) => page.getByRole("textbox", { name, exact: true });

async function opensMaps(author: Author): Promise<void> {
  await author.createsProject("Las campanas");
  await author.addsScene("La campana que no quiso sonar");
  await button(author, "Mapas").click();
}

/** Places on a sheet that is 30 metres wide. */
async function at(author: Author, x: number, y: number) {
  // The width scales both axes, since a metre is as long downwards as across: on a sheet 900
  // pixels wide, (8, 5) becomes (240, 150). A sheet without a box gives (0, 0).
  const { width = 0 } = (await sheet(author).boundingBox()) ?? {};
  return { x: (x / 30) * width, y: (y / 30) * width };
}

async function types(author: Author, name: string, value: string): Promise<void> {
  // Filling replaces the old value and leaves the focus in the field, so the Enter that follows
  // goes there.
  await field(author, name).fill(value);
  await author.presses("Enter");
}

story("a house of two floors is drawn with exact measures and furnished", { timeout: 120_000 }, async ({ author }) => {
  await opensMaps(author);
  await author.clicks("+ Nuevo mapa dibujado");
  await author.types("Casa de Quell");
  await author.presses("Enter");
  await author.page.getByRole("combobox", { name: "Tipo de mapa" }).selectOption("Edificio");

  // By mouse: the ground floor.
  await button(author, "Cuarto").click();
  // The drag spans 6 by 4 metres, from (8, 5) to (14, 9). The fields below then set measures that
  // differ from it, so the later checks can't pass on the drag alone.
  await sheet(author).dragTo(sheet(author), {
    sourcePosition: await at(author, 8, 5),
    targetPosition: await at(author, 14, 9),
  });
  await types(author, "Nombre", "Sala");
  await types(author, "Ancho", "6,4");
  await types(author, "Largo", "4,25");
  await button(author, "Puerta").click();
  await sheet(author).click({ position: await at(author, 11, 9.2) });
  await button(author, "Mueble").click();
  await button(author, "Cama grande").click();
  await sheet(author).click({ position: await at(author, 10, 7) });

  // By keyboard: the upper one, after the room below.
  await button(author, "Copiar esta planta").focus();
  await author.presses("Enter");
  await types(author, "Nombre de la planta", "Planta alta");
  await button(author, "Mueble").focus();
  await author.presses("Enter");
  await author.page.getByRole("searchbox", { name: "Buscar un mueble" }).fill("silla");
  // The order counts, as each key acts on whatever the one before left focused or selected,
  // starting in the search box.
  for (const key of ["Tab", "Tab", "Enter", "Enter", "Shift+ArrowLeft", "Enter", "r"]) await author.presses(key);

  // The checks after this see what was stored, not what the window still held.
  await author.closesAndReopensTheApp();
  await button(author, "Mapas").click();
  await button(author, "Casa de Quell").click();
  await author.page.getByRole("tab", { name: "Planta alta" }).click();
  await author.sees("9 elementos en todas las plantas");
  await button(author, "Habitación: Sala").click();
  // 6,4 by 4,25 metres makes 27,2.
  await author.sees("Superficie: 27,2 m²");
  expect(await field(author, "Ancho").inputValue()).toBe("6,4");
  await button(author, "Silla").click();
  expect(await field(author, "Giro").inputValue()).toBe("90");
});

story("a proposal of the creator becomes a plan to go on with", async ({ author }) => {
  await opensMaps(author);
  await author.clicks("Creador mágico");
  await author.page.getByRole("button", { name: /^Opción 2/ }).click();
  await author.clicks("Crear con la elegida");
  await sheet(author).waitFor();
  const rooms = author.page.getByRole("button", { name: /^Habitación: / });
  const before = await rooms.count();
  // With a single room, its removal would leave an empty plan to go on with.
  expect(before).toBeGreaterThan(1);
  await rooms.first().click();
  await button(author, "Quitar").click();
  expect(await rooms.count()).toBe(before - 1);
  await button(author, "Deshacer").click();
  expect(await rooms.count()).toBe(before);
});
