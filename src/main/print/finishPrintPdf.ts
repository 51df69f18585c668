import { promisify } from "node:util";
import { deflate, inflate, type ZlibOptions } from "node:zlib";
import {
  fill,
  type PDFDict,
  PDFDocument,
  PDFName,
  type PDFPage,
  PDFRawStream,
  popGraphicsState,
  pushGraphicsState,
  rectangle,
  setFillingCmykColor,
} from "@cantoo/pdf-lib";
import type { PrintOptions } from "@marlevo/core";
import { PRODUCT_NAME } from "../productName";
import { brightnessOf, toBlackInk } from "./inks";
import type { Sheet } from "./sheet";

/** A stretch of the book as the engine printed it, with black as black ink. */
export async function readStretch(pdf: Uint8Array, options: PrintOptions): Promise<PDFDocument> {
  const stretch = await PDFDocument.load(pdf, { updateMetadata: false });
  if (options.blackText || options.grayscale) await changeInks(stretch, options);
  return stretch;
}

/** Adds what a printer asks for and the engine leaves out: the boxes of the page, crop marks and the language. */
export function finishPrintPdf(
  document: PDFDocument,
  options: Required<PrintOptions>,
  sheet: Sheet,
): Promise<Uint8Array> {
  const now = new Date();
  document.setTitle(options.title);
  document.setLanguage(options.lang);
  document.setProducer(PRODUCT_NAME);
  document.setCreator(PRODUCT_NAME);
  document.setCreationDate(now);
  document.setModificationDate(now);
  for (const page of document.getPages()) {
    setBoxes(page, sheet);
    if (options.marks) addCropMarks(page, sheet);
  }
  return document.save({ useObjectStreams: false, objectsPerTick: 1000 });
}

const POINTS_PER_MM = 72 / 25.4;

/** The engine makes its pages up to half a point too small, at the bottom and on the right. */
function setBoxes(page: PDFPage, { page: { width, height }, bleed, inset, ...sheet }: Sheet): void {
  const printed = page.getMediaBox();
  const bottom = printed.y + printed.height - sheet.height * POINTS_PER_MM;
  const box = (edge: number, width: number, height: number) =>
    [edge * POINTS_PER_MM, bottom + edge * POINTS_PER_MM, width * POINTS_PER_MM, height * POINTS_PER_MM].map((points) =>
      Number(points.toFixed(3)),
    ) as [number, number, number, number];
  const whole = box(0, sheet.width, sheet.height);
  page.setMediaBox(...whole);
  page.setCropBox(...whole);
  page.setBleedBox(...box(inset - bleed, width + 2 * bleed, height + 2 * bleed));
  page.setTrimBox(...box(inset, width, height));
}

const MARK = { gapMm: 2, lengthMm: 5, thicknessMm: 0.09 };

/** Two at each corner, on the lines along which the page is cut. */
function addCropMarks(page: PDFPage, { bleed }: Sheet): void {
  const trim = page.getTrimBox();
  const [gap, length, thickness] = [bleed + MARK.gapMm, MARK.lengthMm, MARK.thicknessMm].map(
    (mm) => mm * POINTS_PER_MM,
  ) as [number, number, number];
  const [left, right, bottom, top] = [trim.x, trim.x + trim.width, trim.y, trim.y + trim.height];
  page.pushOperators(
    pushGraphicsState(),
    setFillingCmykColor(0, 0, 0, 1),
    ...[bottom, top].flatMap((y) =>
      [left - gap - length, right + gap].map((x) => rectangle(x, y - thickness / 2, length, thickness)),
    ),
    ...[left, right].flatMap((x) =>
      [bottom - gap - length, top + gap].map((y) => rectangle(x - thickness / 2, y, thickness, length)),
    ),
    fill(),
    popGraphicsState(),
  );
}

/** In a thread of the pool, one stream after another, so that the author's saves need not wait. */
async function changeInks({ context }: PDFDocument, options: PrintOptions): Promise<void> {
  for (const [ref, object] of context.enumerateIndirectObjects()) {
    if (!(object instanceof PDFRawStream)) continue;
    const change = isContent(object.dict) ? withInks : options.grayscale && isPicture(object.dict) ? inGray : null;
    const changed = await change?.(object, options).catch(() => null); // it stays as the engine wrote it
    if (changed) context.assign(ref, changed);
  }
}

async function withInks({ dict, contents }: PDFRawStream, options: PrintOptions): Promise<PDFRawStream | null> {
  const content = Buffer.from(dict.has(FILTER) ? await unpack(contents) : contents).toString("latin1");
  const changed = toBlackInk(content, options);
  return changed === content ? null : packed(dict.clone(), Buffer.from(changed, "latin1"));
}

/** A press would mix gray out of all its inks where a picture has three colours for it. */
async function inGray({ dict, contents }: PDFRawStream): Promise<PDFRawStream | null> {
  const colours = await unpack(contents);
  const [width, height] = ["Width", "Height"].map((key) => Number(dict.get(PDFName.of(key))?.toString()));
  const gray = new Uint8Array((width ?? 0) * (height ?? 0));
  if (colours.length !== 3 * gray.length) return null;
  for (let i = 0; i < gray.length; i++) {
    gray[i] = Math.round(brightnessOf(colours[3 * i] ?? 0, colours[3 * i + 1] ?? 0, colours[3 * i + 2] ?? 0));
  }
  const copy = dict.clone();
  copy.set(PDFName.of("ColorSpace"), PDFName.of("DeviceGray"));
  return packed(copy, gray);
}

async function packed(dict: PDFDict, content: Uint8Array): Promise<PDFRawStream> {
  const bytes = await pack(content);
  dict.set(FILTER, FLATE);
  dict.set(PDFName.of("Length"), dict.context.obj(bytes.length));
  return PDFRawStream.of(dict, bytes);
}

/** What draws: neither fonts nor colour profiles nor images. */
function isContent(dict: PDFDict): boolean {
  const is = (key: string, ...names: string[]) => {
    const value = dict.get(PDFName.of(key));
    return value === undefined || names.some((name) => value === PDFName.of(name));
  };
  const isOther = ["Length1", "N"].some((key) => dict.has(PDFName.of(key)));
  return is("Type", "XObject") && is("Subtype", "Form") && is("Filter", "FlateDecode") && !isOther;
}

/** One of single pixels. Photos stay packed as they came, in gray already. */
function isPicture(dict: PDFDict): boolean {
  return dict.get(PDFName.of("Subtype")) === PDFName.of("Image") && dict.get(FILTER) === FLATE;
}

const FILTER = PDFName.of("Filter");
const FLATE = PDFName.of("FlateDecode");
/** Packed half as long, a book grows by a twentieth. */
const pack = (bytes: Uint8Array) => promisify<Uint8Array, ZlibOptions, Buffer>(deflate)(bytes, { level: 5 });
/** A page fits in one piece; each more would wait for its turn in the pool. */
const unpack = (bytes: Uint8Array) =>
  promisify<Uint8Array, ZlibOptions, Buffer>(inflate)(bytes, { chunkSize: 2 ** 17 });
