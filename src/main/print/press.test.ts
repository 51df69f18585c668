import { readFileSync } from "node:fs";
import { inflateSync } from "node:zlib";
import { PDFDocument, PDFName, type PDFPage, PDFRawStream } from "@cantoo/pdf-lib";
import { type FlowOffset, type Inline, sliceContent } from "@marlevo/layout-engine";
import sharp from "sharp";
import { expect, test } from "vitest";
import { findChromium } from "../shell/chromium/findChromium";
import { hiddenPages } from "../shell/hiddenPages";
import { toBlackInk } from "./inks";
import { preparePicture } from "./preparePicture";
import { createPress } from "./press";
import { soundPrintOptions } from "./printOptions";

const PAGE = `<section class="mlv-pdf-page"><div class="mlv-page"><img src="mlv-asset://foto"><img src="mlv-asset://perdida">
  <p style="color: var(--mlv-page-ink)">el es\u00adcri\u00adba\u00adno</p></div></section>`;

test("a printer gets sheets with boxes, marks, language and black ink, and a picture on two pages only once", async () => {
  const photo = await sharp({ create: { width: 900, height: 600, channels: 3, background: "red" } })
    .png()
    .toBuffer();
  const press = createPress(hiddenPages(findChromium), async () => null);
  const job = {
    body: PAGE + PAGE,
    css: `img { width: 50mm } p { font-family: "</style><meta http-equiv=refresh content='0;url=https://example.org'>" }`,
    widthMm: 152.4,
    heightMm: 228.6,
    pages: 2,
    imageSizes: { foto: { width: 50.8, height: 33.8 } },
    suggestedName: "Faro",
  };
  const options = soundPrintOptions({ bleedMm: 3, marks: true, grayscale: true, imagePpi: 150, title: "El <faro>" });
  const load = async (id: string) => {
    if (id !== "foto") throw new Error("no está");
    return { mime: "text/html", bytes: photo };
  };
  const pdf = await PDFDocument.load(await press.printPdf(job, options, load), { updateMetadata: false });

  expect(pdf.getPageCount()).toBe(2);
  expect([pdf.getTitle(), pdf.catalog.get(PDFName.of("Lang"))?.toString()]).toEqual(["El <faro>", "(es-ES)"]);
  for (const page of pdf.getPages()) {
    expect(sizesOf(page)).toEqual({ media: [494.362, 710.362], bleed: [449.008, 665.008], trim: [432, 648] });
    expect(page.getTrimBox().x).toBeCloseTo(31.181, 2);
  }
  const streams = pdf.context.enumerateIndirectObjects().flatMap(([, it]) => (it instanceof PDFRawStream ? [it] : []));
  const pictures = streams.filter(({ dict }) => dict.get(PDFName.of("Subtype")) === PDFName.of("Image"));
  const kinds = pictures.map(({ dict }) => ["Width", "ColorSpace"].map((key) => `${dict.get(PDFName.of(key))}`).join());
  expect(kinds).toEqual(["300,/DeviceGray", "1,/DeviceGray", "1,/DeviceGray"]); // the missing one is transparent
  const contents = streams.filter(({ dict }) => !dict.has(PDFName.of("Subtype")) && !dict.has(PDFName.of("Length1")));
  const drawn = contents.map(({ contents }) => inflateSync(contents).toString("latin1")).join("\n");
  expect(drawn).toMatch(/0 0 0 1 k\s/);
  expect(drawn).not.toMatch(/\d\s+(rg|RG)\s|<00AD>/);
});

function sizesOf(page: PDFPage) {
  const sizeOf = ({ width, height }: { readonly width: number; readonly height: number }) =>
    [width, height].map((points) => Number(points.toFixed(3)));
  return { media: sizeOf(page.getMediaBox()), bleed: sizeOf(page.getBleedBox()), trim: sizeOf(page.getTrimBox()) };
}

test("a picture that reaches over the upper edge stays on its page, also where nothing is cut off", async () => {
  const photo = await sharp({ create: { width: 90, height: 60, channels: 3, background: "red" } })
    .png()
    .toBuffer();
  const page = (inside: string) => `<section class="mlv-pdf-page"><div class="mlv-page">${inside}</div></section>`;
  const covered = page(`<div><img style="position: absolute; height: 160mm" src="mlv-asset://foto"></div>`);
  const press = createPress(hiddenPages(findChromium), async () => null);
  const css = `.mlv-page { position: relative } .mlv-page > div { position: absolute; inset: -5mm; overflow: hidden }`;
  const job = {
    body: page("") + covered + page(""),
    css,
    widthMm: 100,
    heightMm: 150,
    pages: 3,
    suggestedName: "Faro",
  };
  const load = async () => ({ mime: "image/png", bytes: photo });
  for (const options of [null, soundPrintOptions({ bleedMm: 0 })]) {
    const pdf = await PDFDocument.load(await press.printPdf(job, options, load));
    const pictures = pdf.getPages().map((page) => page.node.Resources()?.has(PDFName.of("XObject")));
    expect(pictures).toEqual([false, true, false]);
  }
});

test("a book that is printed in stretches is one all the same", async () => {
  const photo = await sharp({ create: { width: 90, height: 60, channels: 4, background: "#ff000080" } })
    .png()
    .toBuffer();
  const press = createPress(hiddenPages(findChromium), async () => null);
  const lots = ["a", "b", "c"].map((lot) => async () => PAGE.replace("<p", `<p>${lot}</p><p`).repeat(20));
  const job = { body: "", css: "img { width: 50mm }", widthMm: 100, heightMm: 150, pages: 60, suggestedName: "Faro" };
  const load = async () => ({ mime: "image/png", bytes: photo });
  const printed: number[] = [];
  const more = { pages: lots, onPrinted: (part: number) => printed.push(part) };
  const pdf = await PDFDocument.load(await press.printPdf(job, soundPrintOptions({}), load, more));
  expect(printed).toEqual([0.5, 1]);
  const objects = pdf.context.enumerateIndirectObjects().map(([, object]) => `${object}`);
  expect(objects.filter((text) => text.includes("/Type /Page\n"))).toHaveLength(60);
  expect(objects.filter((text) => text.includes("/Subtype /Image"))).toHaveLength(2); // with its mask
  expect(objects.filter((text) => text.includes("/Type /FontDescriptor"))).toHaveLength(2);
  expect(new Set(objects.flatMap((text) => /\/FontName \S+/.exec(text) ?? []))).toHaveLength(2);
});

test("whoever searches or copies the text finds a drop cap right before the rest of its word", async () => {
  const text = "En un lugar";
  const block = {
    id: "a",
    type: "paragraph",
    text,
    runs: [{ text }],
    style: { id: "a", name: "", dropCapLines: 3 },
    indentFirst: true,
  } as const;
  const markupOf = (inline: Inline): string => {
    if (typeof inline === "string") return inline;
    const rules = Object.entries(inline.css).map(([key, value]) => `${key.replace(/[A-Z]/g, "-$&")}: ${value}`);
    return `<span class="${inline.className}" style="${rules.join("; ")}">${inline.children.map(markupOf).join("")}</span>`;
  };
  const opening = sliceContent({ block, start: 0 as FlowOffset, end: text.length as FlowOffset }).map(markupOf);
  const body = `<section class="mlv-pdf-page"><div class="mlv-pframe__clip"><div data-block style="font-size: 20pt">Capítulo</div>
    <div data-block style="font-size: 10pt">${opening.join("")}</div></div></section>`;
  const css = readFileSync("packages/layout-ui/src/pages/page.css", "utf8");
  const job = { body, css, widthMm: 100, heightMm: 150, pages: 1, suggestedName: "Faro" };
  const press = createPress(hiddenPages(findChromium), async () => null);
  const pdf = await PDFDocument.load(await press.printPdf(job, soundPrintOptions({}), Promise.reject));
  const [content] = pdf.getPages().map((page) => page.node.Contents());
  const drawn = content instanceof PDFRawStream ? inflateSync(content.contents).toString("latin1") : "";
  const sizes = [...drawn.matchAll(/(\S+) Tf/g)].map(([, px]) => Math.round(Number(px)));
  expect(sizes).toEqual([27, expect.any(Number), 13]);
  expect(sizes[1]).toBeGreaterThan(3 * 13); // the height of its letters, which each computer's fonts draw otherwise
});

test("a drawing becomes a picture of the width asked for, with its own pictures and fonts, whatever they are called", async () => {
  const press = createPress(hiddenPages(findChromium), async () => null);
  const seal = await sharp({ create: { width: 9, height: 9, channels: 3, background: "#f00" } })
    .png()
    .toBuffer();
  const body = `<section class="mlv-pdf-page"><svg width="100%" height="100%" viewBox="0 0 40 26">
    <rect width="40" height="26" fill="#00f"/><image href="mlv-asset://sello" width="9" height="9"/>
    <text y="15" font-family="&quot;Mar &amp; Sal&quot;, serif">Vado\v</text></svg></section>`;
  const css = `@font-face { font-family: "Mar & Sal"; src: url("mlv-asset://letra") }
    @font-face { font-family: "Otra"; src: url("mlv-asset://otra") } p > b { color: red }`;
  const job = { body, css, widthMm: 400, heightMm: 260, pages: 1, suggestedName: "Mapa" };
  const asked: string[] = [];
  const load = async (id: string) => {
    asked.push(id);
    return { mime: "image/png", bytes: seal };
  };
  const { data, info } = await sharp(await press.drawPng(job, 1000, load))
    .removeAlpha()
    .raw()
    .toBuffer({ resolveWithObject: true });
  expect(info).toMatchObject({ width: 1000, height: 650 });
  expect([...data.subarray(0, 3), ...data.subarray(-3)]).toEqual([255, 0, 0, 0, 0, 255]);
  expect(asked.toSorted()).toEqual(["letra", "sello"]);
});

test.each([
  ["0.003 0.002 0 rg", "0 0 0 1 k", "0 0 0 0.9979 k"],
  ["0 0 0 RG 0 0 0 rg", "0 0 0 1 K 0 0 0 1 k", "0 0 0 1 K 0 0 0 1 k"],
  [".2 .2 .2 rg\n0 g", ".2 .2 .2 rg\n0 0 0 1 k", "0 0 0 0.8 k\n0 0 0 1 k"],
  ["1 1 1 rg 0.25 G", "1 1 1 rg 0.25 G", "0 0 0 0 k 0 0 0 0.75 K"],
  ["/G3 gs 0 0 0 rgx 1 0 0 1 0 0 cm", "/G3 gs 0 0 0 rgx 1 0 0 1 0 0 cm", "/G3 gs 0 0 0 rgx 1 0 0 1 0 0 cm"],
])("«%s» in black ink is «%s», and all in gray «%s»", (content, black, gray) => {
  expect(toBlackInk(content, { grayscale: false })).toBe(black);
  expect(toBlackInk(content, { grayscale: true })).toBe(gray);
});

test("a picture gets the pixels of the size it is drawn at, and a photo taken upright stays so", async () => {
  const plain = sharp({ create: { width: 600, height: 400, channels: 3, background: "#c33" } });
  const photo = { mime: "image/jpeg", bytes: await plain.withMetadata({ orientation: 6 }).jpeg().toBuffer() };
  const limits = { imagePpi: 100, grayscale: false, size: { width: 50.8, height: 76.2 } };
  const { bytes } = await preparePicture(photo, limits);
  expect(await sharp(bytes).metadata()).toMatchObject({ format: "jpeg", width: 200, height: 300 });
  expect(await preparePicture(photo, { ...limits, imagePpi: 300 })).toBe(photo);

  const inks = await plain.clone().toColourspace("cmyk").jpeg().toBuffer();
  const colours = await preparePicture({ mime: "image/jpeg", bytes: inks }, { imagePpi: 0, grayscale: false });
  expect((await sharp(colours.bytes).metadata()).space).toBe("srgb"); // the engine would draw its inks glaring

  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"><rect width="40" height="20" fill="red"/></svg>`;
  const svg = { mime: "image/svg+xml", bytes: Buffer.from(drawing) };
  expect(await preparePicture(svg, limits)).toBe(svg);
  const gray = await preparePicture(svg, { ...limits, grayscale: true });
  expect(await sharp(gray.bytes).metadata()).toMatchObject({ format: "png", space: "b-w", width: 600 });
});

test("whatever arrives as print options can be printed with", () => {
  const usual = {
    bleedMm: 0,
    marks: false,
    blackText: true,
    grayscale: false,
    imagePpi: 300,
    lang: "es-ES",
    title: "Libro",
  };
  expect(soundPrintOptions({ marks: "true", blackText: 0, bleedMm: "5", lang: "es_ES", title: "" } as never)).toEqual(
    usual,
  );
  expect(soundPrintOptions({ bleedMm: 12, imagePpi: 50, lang: "pt-BR" } as never)).toMatchObject({
    bleedMm: 10,
    imagePpi: 72,
    lang: "pt-BR",
  });
  expect(soundPrintOptions({ bleedMm: -3, imagePpi: -1 } as never)).toMatchObject({ bleedMm: 0, imagePpi: 0 });
});
