import { readFileSync } from "node:fs";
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

test("a picture has exactly the pixels asked for", async () => {
  const png = Buffer.from(await pages.capturePng(HTML, { resource, widthPx: 3000, heightPx: 1950, scale: 1 }));
  expect([png.toString("latin1", 1, 4), png.readUInt32BE(16), png.readUInt32BE(20)]).toEqual(["PNG", 3000, 1950]);
});
