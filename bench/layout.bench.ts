import type { Page } from "playwright-core";
import { clickToTextMs } from "./clickToTextMs";
import { longestFrameMs } from "./longestFrameMs";
import { plantQuijote } from "./plantQuijote";
import type { Row } from "./row";
import { startOnProject } from "./startOnProject";
import { typeLetters } from "./typeLetters";

const LETTERS = "aaaaa ".repeat(10);

/** The whole novel on its pages: opening them, going through them, and working on one. */
export default async function addRows(row: Row): Promise<void> {
  const { page, end } = await startOnProject(plantQuijote);
  const button = (name: string) => page.getByRole("button", { name, exact: true });
  await button("Maquetar").click();
  await button("Traer manuscrito…").click();
  await page.getByRole("button", { name: /^Todo el Manuscrito/ }).click();
  await isLaidOut(page);

  await row("From a click to the first pages of a laid-out novel", async () => {
    await button("Corcho").click();
    await page.waitForTimeout(300);
    const ms = await clickToTextMs(page, () => button("Maquetar").click(), ".mlv-pframe--story");
    await isLaidOut(page);
    return ms;
  });
  const canvas = page.getByRole("group", { name: "Páginas del libro" });
  await row("The longest frame while its pages are scrolled", () =>
    longestFrameMs(page, async () => {
      await canvas.hover();
      for (let i = 0; i < 20; i++) await page.mouse.wheel(0, 300);
    }),
  );
  await row("The longest frame at a step of the zoom", () =>
    longestFrameMs(page, async () => {
      await button("Acercar").click();
      await button("Alejar").click();
    }),
  );
  await page.locator(".mlv-leaf [data-block]").first().click();
  await page.locator(".mlv-page-marks__caret").first().waitFor({ state: "visible" });
  await row("From a key press on a page to its letter there", async () => {
    const times = await typeLetters(page, LETTERS);
    return times[LETTERS.length / 2] ?? 0;
  });
  await button("Listo").click();
  await button("Forma").click();
  await page.locator('[data-page="1"]').click({ position: { x: 60, y: 60 } });
  await row("The longest frame while a frame is dragged", () =>
    longestFrameMs(page, async () => {
      const { x = 0, y = 0 } = (await page.locator(".mlv-pframe--shape").first().boundingBox()) ?? {};
      await page.mouse.move(x + 20, y + 20);
      await page.mouse.down();
      for (let i = 1; i <= 20; i++) await page.mouse.move(x + 20 + 3 * i, y + 20 + 5 * i);
      await page.mouse.up();
    }),
  );
  await end();
}

async function isLaidOut(page: Page): Promise<void> {
  await page.getByText(/^[\d.]+ páginas$/).waitFor({ timeout: 60_000 });
}
