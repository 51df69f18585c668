import { createHash } from "node:crypto";
import {
  type PDFContext,
  PDFDict,
  type PDFDocument,
  PDFName,
  type PDFObject,
  PDFRawStream,
  type PDFRef,
} from "@cantoo/pdf-lib";

/** One document of the stretches of a book. Each is joined as soon as its turn comes, so only few lie in memory beside it. */
export function joinStretches() {
  const waiting = new Map<number, PDFDocument>();
  let book: PDFDocument | undefined;
  let joined = 0;
  let joining = Promise.resolve();

  async function joinThoseInTurn(): Promise<void> {
    for (let stretch = waiting.get(joined); stretch; stretch = waiting.get(++joined)) {
      waiting.delete(joined);
      if (joined > 0) renameFonts(stretch.context, markOf(joined));
      if (book) for (const page of await book.copyPages(stretch, stretch.getPageIndices())) book.addPage(page);
      book ??= stretch;
    }
  }

  return {
    add(stretch: PDFDocument, index: number): Promise<void> {
      waiting.set(index, stretch);
      joining = joining.then(joinThoseInTurn);
      return joining;
    },
    whole(): PDFDocument {
      if (!book) throw new Error("No hay nada que imprimir.");
      if (joined > 1) keepPicturesOnce(book.context);
      return book;
    },
  };
}

/**
 * A stretch holds only those letters of a font that it needs, and the engine calls them "AAAAAA+" and the font in each. A press
 * that tells fonts apart by their names would miss the letters of the others.
 */
function renameFonts(context: PDFContext, mark: string): void {
  for (const [, object] of context.enumerateIndirectObjects()) {
    if (!(object instanceof PDFDict)) continue;
    for (const key of FONT_NAMES) {
      const name = object.get(key);
      if (!(name instanceof PDFName)) continue;
      object.set(key, PDFName.of(name.decodeText().replace(/^([A-Z]{4})[A-Z]{2}\+/, `$1${mark}+`)));
    }
  }
}

/** Two letters for each stretch: "AA", "AB" and so on. */
function markOf(index: number): string {
  return String.fromCharCode(A + (Math.floor(index / LETTERS) % LETTERS), A + (index % LETTERS));
}

const A = "A".charCodeAt(0);
const LETTERS = 26;

/** One that lies on pages of several stretches came with each of them. */
function keepPicturesOnce(context: PDFContext): void {
  const kept = new Map<string, PDFRef>();
  const copies = new Map<PDFObject, PDFRef>();
  const objects = context.enumerateIndirectObjects();
  for (const [ref, object] of objects) {
    if (!(object instanceof PDFRawStream) || object.dict.get(PDFName.of("Subtype")) !== PDFName.of("Image")) continue;
    const mask = object.dict.lookup(PDFName.of("SMask"));
    const hash = createHash("sha1")
      .update(`${object.dict.get(PDFName.of("Width"))} `)
      .update(object.contents);
    if (mask instanceof PDFRawStream) hash.update(mask.contents);
    const key = hash.digest("hex");
    const known = kept.get(key);
    if (known) copies.set(ref, known);
    else kept.set(key, ref);
  }
  for (const [ref, object] of copies.size > 0 ? objects : []) {
    const dict = object instanceof PDFRawStream ? object.dict : object;
    if (copies.has(ref)) context.delete(ref);
    else if (dict instanceof PDFDict) {
      const drawn = dict.lookupMaybe(PDFName.of("Resources"), PDFDict)?.lookupMaybe(PDFName.of("XObject"), PDFDict);
      for (const names of drawn ? [dict, drawn] : [dict]) {
        for (const [name, value] of names.entries()) names.set(name, copies.get(value) ?? value);
      }
    }
  }
}

const FONT_NAMES = ["BaseFont", "FontName"].map((key) => PDFName.of(key));
