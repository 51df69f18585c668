/*
 * Takes a short book to the PDF and through changes of its look. The first story exports without
 * any layout work before it and waits for the file. The second measures the font size that the
 * page really shows, so a style counts as applied once the browser has drawn it. An answer to a
 * file dialog is set with willChoose before the click that asks for it.
 */
import { existsSync } from "node:fs";
import { join, resolve } from "node:path";
import { expect } from "vitest";
import { story } from "./story";

/**
 * Resolved from the working directory, so the tests have to be started where node_modules lies.
 */
const LORA = resolve("node_modules/@fontsource/lora/files/lora-latin-400-normal.woff2");

story("a novelist takes a book to the press that was never laid out", async ({ author }) => {
  await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.types("Nadie subía ya al faro.");
  await author.clicks("Compilar");
  await author.clicks("Maquetar este libro y exportar el PDF…");
  const pdf = join(author.folder, "El faro.pdf");
  author.willChoose(pdf);
  await author.clicks("Exportar…");
  // The printer is a program of its own.
  await author.page.getByText(`Listo: 1 página en ${pdf}`).waitFor({ timeout: 40_000 });
  expect(existsSync(pdf)).toBe(true);
});

story("a novelist tries other looks for the book, and its pages follow", async ({ author }) => {
  const { page } = author;
  await author.createsProject("El faro");
  await author.addsScene("La llegada");
  await author.types("Nadie subía ya al faro.");
  await author.clicks("Maquetar «Todo el Manuscrito»");
  const text = page.getByRole("main").getByText("Nadie subía ya al faro.");
  // Measured anew at each call, which lets expect.poll wait until the pages have followed a
  // change.
  const fontSize = () => text.evaluate((it) => getComputedStyle(it).fontSize);
  await expect.poll(fontSize).toBe("14px"); // 10,5 pt

  await page.getByRole("tab", { name: "Estilos" }).click();
  await page.getByRole("button", { name: /^Cuerpo/ }).dblclick();
  await page.getByRole("tab", { name: "Formatos de carácter básicos" }).click();
  await page.getByRole("textbox", { name: "Tamaño (pt)" }).fill("15,5");
  await page.getByText("Previsualizar").click();
  // 15,5 pt are 15.5 × 96 / 72 = 20.67 pixels. The pattern leaves the further decimals to the
  // browser.
  await expect.poll(fontSize).toMatch(/^20\.6/);
  expect(await page.getByRole("button", { name: "Exportar a PDF…" }).isDisabled()).toBe(true);
  await page.getByRole("group", { name: "Páginas del libro" }).focus();
  // Escape drops the previewed size, so the text must shrink back to 14 pixels.
  await author.presses("Escape");
  await expect.poll(fontSize).toBe("14px");

  author.willChoose(LORA);
  await author.clicks("Agregar tipografía…");
  await author.clicks("Borrar lora");
  await author.sees("Todavía no agregaste tipografías propias.");

  await page.getByRole("tab", { name: "Páginas" }).click();
  await author.clicks("Agregar una página después de esta");
  await author.sees("2 páginas");
  await author.clicks("[Ninguna]");
  // Two steps are undone, the choice of "[Ninguna]" first and then the added page.
  await author.clicks("Deshacer");
  await author.clicks("Deshacer");
  await author.sees("1 página");
});
