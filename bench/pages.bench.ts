import type { ManuscriptBlock } from "@marlevo/layout-engine";
import { chromium } from "playwright-core";
import { createServer } from "vite";
import { findChromium } from "../src/main/shell/chromium/findChromium";
import type { BookOnPages } from "./pages/layOutBook";
import { quijoteChapters } from "./plantQuijote";
import type { Row } from "./row";

declare const book: BookOnPages; // in the page

/** The whole novel laid out, and one key in the middle of it. */
export default async function addRows(row: Row): Promise<void> {
  const server = await createServer({ configFile: false, logLevel: "warn", server: { port: 0, hmr: false } });
  await server.listen();
  const browser = await chromium.launch({ executablePath: findChromium(process.env.MARLEVO_CHROMIUM) });
  const page = await browser.newPage();
  await page.goto(`${server.resolvedUrls?.local[0]}bench/pages/`);
  await page.waitForFunction(() => "book" in window);

  const blocks = blocksOfQuijote();
  const middle = Math.floor(blocks.length / 2);
  await page.evaluate((text) => book.plant(text), blocks);
  await row("The whole novel laid out on its pages", () => page.evaluate(() => book.layOut()));
  await row("A key in one of its chapters", () => page.evaluate((index) => book.type(index), middle));
  await page.evaluate(() => book.addHurdles());
  await row("The same with chapters on right pages and a picture", () =>
    page.evaluate((index) => book.type(index), middle),
  );
  await browser.close();
  await server.close();
}

function blocksOfQuijote(): readonly ManuscriptBlock[] {
  return quijoteChapters().flatMap(({ title, paragraphs }, chapter) => [
    { id: `${chapter}#0`, type: "chapterTitle", text: [{ text: title }] },
    ...paragraphs.map((text, index) => ({
      id: `${chapter}#${index + 1}`,
      type: "paragraph" as const,
      text: [{ text }],
    })),
  ]);
}
