/*
 * Types half a phrase, switches to another window and back, and types the rest without clicking,
 * in one text box after another. The inner helper does this and needs the box to have the focus
 * already, so each step before it must open or select the right box.
 */
import { expect } from "vitest";
import { story } from "./story";

story("whoever looks something up in another window comes back and writes on, in every box", async ({ author }) => {
  const { page } = author;
  const button = (name: string) => page.getByRole("button", { name, exact: true });

  async function writesIn(name: string | RegExp): Promise<void> {
    const box = page.getByRole("textbox", { name, exact: true });
    // Polls for the focus instead of clicking, because a click would hide a box that fails to take
    // it by itself.
    await expect.poll(() => box.evaluate((field) => field === document.activeElement)).toBe(true);
    await author.types("La llegada");
    await author.looksIntoAnotherWindow();
    await author.types(" de noche");
    // The whole value is compared, so a proposed name that was not overwritten would fail here
    // too.
    expect(await box.inputValue()).toBe("La llegada de noche");
  }

  await author.createsProject("El faro");
  await author.clicks("+ Nueva escena");
  await writesIn("Nuevo nombre");
  await author.presses("Enter");
  await author.types("Nadie subía ya al faro.");
  await author.presses("Control+Alt+b");
  await writesIn("Nombre del señalador");
  await author.rightClicks("Nombre del señalador");
  await author.looksIntoAnotherWindow(); // the menu closes, and the box has the keyboard again
  await author.types("…");
  // "La llegada de noche" has 19 characters, and the ellipsis makes 20: nothing was lost or
  // replaced.
  expect(await page.getByRole("textbox", { name: "Nombre del señalador" }).inputValue()).toHaveLength(20);
  await author.presses("Enter");

  await author.clicks("Corcho");
  await author.clicks("Sin sinopsis todavía");
  await writesIn(/^Sinopsis de/);

  await author.clicks("Escribir");
  await author.clicks("Maquetar «Todo el Manuscrito»");
  await page.locator(".mlv-leaf [data-block]").first().waitFor();
  await button("Texto").click();
  await author.presses("Enter");
  await writesIn("Texto");
  await author.presses("Escape");
  await page.getByRole("tab", { name: "Libro" }).click();
  await page.getByRole("textbox", { name: "Nombre de la maquetación" }).click();
  // Selects the existing name, so that typing replaces it and the exact comparison in the helper
  // holds.
  await author.presses("Control+a");
  await writesIn("Nombre de la maquetación");

  await author.presses("Control+Alt+m");
  await button("+ Nuevo mapa…").click();
  await button("+ Nuevo mapa dibujado").click();
  await author.types("Ardemar");
  await author.presses("Enter");
  await button("Texto").click();
  await page.getByRole("group", { name: "Dibujo del mapa" }).click();
  await writesIn("Texto del rótulo");
});
