import { readFileSync } from "node:fs";
import sharp from "sharp";
import { expect, test } from "vitest";
import { findChromium } from "./chromium/findChromium";
import { hiddenPages } from "./hiddenPages";

const pages = hiddenPages(findChromium);
const FONT = "node_modules/@fontsource-variable/newsreader/files/newsreader-latin-wght-normal.woff2";
const HTML = `<!doctype html><html lang="es"><meta charset="utf-8">
  <meta http-equiv="Content-Security-Policy"
    content="default-src 'none'; style-src 'unsafe-inline'; font-src https://marlevo.localhost">
  <style>
    @font-face { font-family: Libro; src: url(https://marlevo.localhost/fonts/libro.woff2) }
    @page { size: 100mm 200mm; margin: 0 }
    body { margin: 0; background: #ff0000; font-family: Libro }
    section { break-after: page }
  </style><section>Uno</section><section>Dos</section>`;
const resource = async (path: string) =>
  path === "/fonts/libro.woff2" ? { mime: "font/woff2", bytes: readFileSync(FONT) } : null;

test("a document prints at the size of its own page, with the application's fonts", async () => {
  const pdfs: string[] = [];
  const take = async (bytes: Uint8Array, index: number) => {
    pdfs[index] = Buffer.from(bytes).toString("latin1");
  };
  await pages.printToPdfs([async () => HTML, async () => "Tres"], { resource, take });
  const [pdf = "", other] = pdfs;
  expect(other).not.toContain("Newsreader");
  expect(pdf.match(/\/MediaBox \[0 0 28[23][\d.]* 56[67][\d.]*\]/g)).toHaveLength(2);
  expect(pdf).toMatch(/\/FontName \/\w+\+Newsreader/);
});

test.each([
  ["a picture", 0],
  ["a picture with a large scan on it", 10_000_000],
])("%s has exactly the size of its drawing, and no seams", async (_picture, letters) => {
  const scan = `<!--${" ".repeat(letters)}-->`;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="3000" height="1951">${scan}<rect width="100%" height="100%" fill="#00f"/></svg>`;
  const png = await pages.drawPng(async () => `<!doctype html><body hidden>${svg.replaceAll("<", "&lt;")}`);
  expect(await sharp(png).metadata()).toMatchObject({ width: 3000, height: 1951 });
  expect((await sharp(png).stats()).channels.map(({ min, max }) => [min, max])).toEqual([
    [0, 0],
    [0, 0],
    [255, 255],
    [255, 255],
  ]);
});
