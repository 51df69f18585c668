import { promisify } from "node:util";
import { deflate, inflate } from "node:zlib";
import {
  fill,
  PDFDocument,
  PDFName,
  type PDFObject,
  type PDFPage,
  PDFRawStream,
  popGraphicsState,
  pushGraphicsState,
  rectangle,
  setFillingCmykColor,
} from "@cantoo/pdf-lib";
import type { PrintOptions } from "@marlevo/core";
import { PRODUCT_NAME } from "../productName";
import { toBlackInk } from "./inks";
import type { Sheet } from "./sheet";

/** Adds what a printer asks for and the engine leaves out: the boxes of the page, crop marks, the language, and black as black ink. */
export async function finishPrintPdf(pdf: Uint8Array, options: Required<PrintOptions>, sheet: Sheet) {
  const document = await PDFDocument.load(pdf, { updateMetadata: false });
  const now = new Date();
  document.setTitle(options.title);
  document.setLanguage(options.lang);
  document.setProducer(PRODUCT_NAME);
  document.setCreator(PRODUCT_NAME);
  document.setCreationDate(now);
  document.setModificationDate(now);
  if (options.blackText || options.grayscale) await changeInks(document, options);
  for (const page of document.getPages()) {
    setBoxes(page, sheet);
    if (options.marks) addCropMarks(page, sheet);
  }
  return document.save({ useObjectStreams: false });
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
    if (!isContent(object)) continue;
    const changed = await withInks(object, options);
    if (changed) context.assign(ref, changed);
  }
}

async function withInks({ dict, contents }: PDFRawStream, options: PrintOptions): Promise<PDFRawStream | null> {
  const isPacked = dict.has(FILTER);
  try {
    const content = Buffer.from(isPacked ? await unpack(contents) : contents).toString("latin1");
    const changed = toBlackInk(content, options);
    if (changed === content) return null;
    const bytes = await pack(Buffer.from(changed, "latin1"));
    const copy = dict.clone();
    copy.set(FILTER, FLATE);
    copy.set(PDFName.of("Length"), dict.context.obj(bytes.length));
    return PDFRawStream.of(copy, bytes);
  } catch {
    return null; // it stays as the engine wrote it
  }
}

/** What draws: neither fonts nor colour profiles nor images. */
function isContent(object: PDFObject): object is PDFRawStream {
  if (!(object instanceof PDFRawStream)) return false;
  const { dict } = object;
  const is = (key: string, ...names: string[]) => {
    const value = dict.get(PDFName.of(key));
    return value === undefined || names.some((name) => value === PDFName.of(name));
  };
  const isOther = ["Length1", "N"].some((key) => dict.has(PDFName.of(key)));
  return is("Type", "XObject") && is("Subtype", "Form") && is("Filter", "FlateDecode") && !isOther;
}

const FILTER = PDFName.of("Filter");
const FLATE = PDFName.of("FlateDecode");
const pack = promisify<Uint8Array, Buffer>(deflate);
const unpack = promisify<Uint8Array, Buffer>(inflate);
