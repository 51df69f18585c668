/*
 * Moves a scene onto laid out pages and checks that pages and scene stay one text. The stories
 * place a picture, correct sentences directly on the page and restyle a line, then read the result
 * from the frames, from the scene or from the exported PDF. The first two restart the app, so
 * position and wording must have been stored. Much of the checking polls, because the pages are
 * laid out some time after an action.
 */
import { readFileSync, writeFileSync } from "node:fs";
import { join } from "node:path";
import { expect } from "vitest";
import { story } from "./story";

const DRAWING = '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="200"><path d="M0 0h400v200H0z"/></svg>';

story("a book comes onto its pages, and its text goes around a picture, also the next day", async ({ author }) => {
  const { page, folder } = author;
  const picture = join(folder, "faro.svg");
  writeFileSync(picture, DRAWING);
  await author.createsProject("El faro");
  await author.addsScene("Marea baja");
  await author.types("Nadie subía ya al faro.");
  await author.clicks("Maquetar «Todo el Manuscrito»");
  // Asks author.page anew at each call, since it is used before and after the restart.
  const lines = () => author.page.locator(".mlv-pframe--story").count();
  // The count is taken as a baseline only once there is a frame; an early 0 would spoil the
  // comparisons below.
  await expect.poll(lines).toBeGreaterThan(0);
  const before = await lines();

  author.willChoose(picture);
  await page.getByRole("button", { name: "Imagen", exact: true }).click();
  await page.getByRole("menuitem", { name: "Agregar imagen nueva…" }).click();
  const relation = page.getByRole("combobox", { name: "Cómo se lleva con el texto" });
  await relation.selectOption("Texto arriba y abajo de la imagen");
  // With text above and below it, the picture cuts one text frame in two, hence exactly one more
  // than before.
  await expect.poll(lines).toBe(before + 1);
  // Typed with a decimal comma, as in Spanish; the frame's style must later say 60.5mm.
  await page.getByRole("textbox", { name: "Y (mm)" }).fill("60,5");
  await author.presses("Enter");

  await author.closesAndReopensTheApp();
  await author.clicks("Maquetar «Todo el Manuscrito»");
  await expect.poll(lines).toBe(before + 1);
  await expect
    .poll(() => author.page.locator(".mlv-pframe--image").evaluate((frame) => (frame as HTMLElement).style.top))
    .toBe("60.5mm");
});

story(
  "a sentence corrected on its page stands in the scene, though the window closes at the last key",
  async ({ author }) => {
    await author.createsProject("El faro");
    await author.addsScene("Marea baja");
    await author.types("Nadie subía al faro.");
    await author.clicks("Maquetar «Todo el Manuscrito»");
    const line = () => author.page.locator(".mlv-leaf [data-block]").first();
    await line().click();
    await author.presses("Home");
    // One key press for each letter, 11 in all, puts the caret right after "subía", so " ya" lands
    // before " al".
    for (const _letter of "Nadie subía") await author.presses("ArrowRight");
    await author.types(" ya");
    // Waits until the page shows the correction before going on, as the line is laid out again
    // after typing.
    await expect.poll(() => line().textContent()).toContain(" ya al");
    await author.presses("End");
    await author.presses("Enter");
    await author.types("Ni Inés.");
    // No pause after the last key: the restart itself must not lose the new paragraph.
    await author.closesAndReopensTheApp();
    expect(await author.readsScene()).toEqual(["Nadie subía ya al faro.", "Ni Inés."]);

    await author.clicks("Maquetar «Todo el Manuscrito»");
    await line().click();
    await author.presses("End");
    await author.types(" Ni de día");
    await author.presses("Escape");
    // The first Escape ends the editing on the page, seen by "Listo" disappearing. Only then does
    // the second one lead back to the scene, where the full stop must fall right after "día".
    await expect.poll(() => author.page.getByRole("button", { name: "Listo" }).count()).toBe(0);
    await author.presses("Escape");
    await author.types(".");
    expect(await author.readsScene()).toEqual(["Nadie subía ya al faro. Ni de día.", "Ni Inés."]);
  },
);

story("a line becomes a title on its page, and goes to print in the titles' new face", async ({ author }) => {
  const { page, folder } = author;
  await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.types("La llegada");
  await author.clicks("Maquetar «Todo el Manuscrito»");
  const title = page.locator(".mlv-leaf").getByText("La llegada", { exact: true });
  await title.click();
  await page.getByRole("tab", { name: "Estilos" }).click();
  await page.getByRole("button", { name: /^Título de capítulo/ }).click();
  await author.clicks("Listo");

  await author.clicks("Editar…");
  await page.getByRole("tab", { name: "Formatos de carácter básicos" }).click();
  await page.getByRole("combobox", { name: "Familia de fuentes" }).fill("Lora");
  await author.clicks("Aceptar");
  // Browsers may or may not quote the family name, so the quote is optional; Lora must come first
  // in the list.
  await expect.poll(() => title.evaluate((it) => getComputedStyle(it).fontFamily)).toMatch(/^"?Lora/);

  const pdf = join(folder, "El faro.pdf");
  author.willChoose(pdf);
  await author.clicks("Exportar a PDF…");
  await author.clicks("Exportar…");
  await page.getByText(`Listo: 1 página en ${pdf}`).waitFor({ timeout: 40_000 });
  // Latin-1 turns each byte into one character, which makes the binary file searchable. A font
  // embedded in part is named with a prefix and a plus sign, so "+Lora" shows that the face went
  // into the file.
  expect(readFileSync(pdf, "latin1")).toMatch(/\+Lora/);
});
