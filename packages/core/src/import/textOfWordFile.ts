import { strFromU8, strToU8, unzipSync, zipSync } from "fflate";
import { ImportError } from "./importError";
import { withListMarkers } from "./withListMarkers";

/** Several times the largest saga. Word's text takes some forty times this room once it is read. */
const MAX_UNPACKED_BYTES = 64 * 1024 * 1024;

/**
 * A Word file without its pictures, and with what Word draws by itself written out: the markers of lists, and lines between scenes.
 * One that was made to burst is refused unopened.
 */
export function textOfWordFile(bytes: Uint8Array): Uint8Array {
  let unpacked = 0;
  const parts = unzipSync(bytes, {
    filter({ name, originalSize }) {
      if (!/\.(?:xml|rels)$/i.test(name)) return false;
      unpacked += originalSize;
      if (unpacked > MAX_UNPACKED_BYTES) {
        throw new ImportError("too-large", "El archivo ocupa demasiado al descomprimirlo.");
      }
      return true;
    },
  });
  const text = partOf(parts, TEXT);
  const numbering = partOf(parts, NUMBERING);
  if (text) {
    const author = withWholeWords(strFromU8(text.bytes).replace(TABLE_OF_CONTENTS, "").replace(WRAPPER, ""));
    const written = withDrawnLines(author.replaceAll("<w:cr/>", "<w:br/>"));
    parts[text.name] = strToU8(numbering ? withListMarkers(written, strFromU8(numbering.bytes)) : written);
  }
  if (numbering) delete parts[numbering.name]; // what is written out is no list any more
  return zipSync(parts, { level: 0 });
}

// Newer versions of Word number these names.
const TEXT = /^word\/document\d*\.xml$/;
const NUMBERING = /^word\/numbering\d*\.xml$/;

/** Its lines would pass for chapters. */
const TABLE_OF_CONTENTS = /<w:sdt>\s*<w:sdtPr>(?:(?!<\/w:sdtPr>).)*"Table of Contents"(?:(?!<w:sdt\b).)*?<\/w:sdt>/gs;

/** Around a date that Word writes by itself, or words pasted from elsewhere. What they hold would not be read. */
const WRAPPER = /<\/?w:(?:fldSimple|dir|bdo)\b[^>]*>/g;

/** A large first letter is a paragraph of its own, and the rest of its word begins the next. */
function withWholeWords(text: string): string {
  return text.replace(EARLIER_LOOK, "").replace(LARGE_LETTER, "<w:p>$2$1");
}

const EARLIER_LOOK = /<w:pPrChange\b.*?<\/w:pPrChange>/gs;
const LARGE_LETTER =
  /<w:p\b[^>]*><w:pPr>(?:(?!<\/w:pPr>).)*? w:dropCap="(?:drop|margin)".*?<\/w:pPr>((?:(?!<\/w:p>).)*)<\/w:p>\s*<w:p\b[^>/]*>(<w:pPr>.*?<\/w:pPr>)?/gs;

/** The lines that part scenes, as the asterisks they were typed as or stand for. */
function withDrawnLines(text: string): string {
  return text.replace(DRAWN_LINE, "<w:t>***</w:t>").replace(PARAGRAPH, (paragraph, properties: string, next = "") => {
    const isBreak = LINE_BELOW.test(properties) && !TITLE.test(properties) && !LINE_BELOW.test(next);
    return isBreak ? `${paragraph}<w:p><w:r><w:t>***</w:t></w:r></w:p>` : paragraph;
  });
}

const DRAWN_LINE = /<w:pict\b(?:(?!<\/w:pict>).)*? o:hr="(?:t|true)".*?<\/w:pict>/gs;
/** With what is set for it and for the next one: paragraphs that were parted later share one line, below the last. */
const PARAGRAPH = /<w:pPr>(.*?)<\/w:pPr>.*?<\/w:p>(?=(?:<w:p\b[^>]*><w:pPr>(.*?)<\/w:pPr>)?)/gs;
/** Whoever types three asterisks or hyphens and Enter gets a line below the paragraph before, and the signs are gone. */
const LINE_BELOW =
  /<w:pStyle w:val="HorizontalLine"|<w:pBdr>\s*<w:bottom (?![^>]*w:val="(?:nil|none)")[^>]*>\s*<\/w:pBdr>/;
/** Below a title a line is only an ornament. */
const TITLE = /<w:pStyle w:val="(?:Heading|Title|T.?tulo)/;

function partOf(parts: Readonly<Record<string, Uint8Array>>, pattern: RegExp) {
  const [name, bytes] = Object.entries(parts).find(([name]) => pattern.test(name)) ?? [];
  return name && bytes ? { name, bytes } : null;
}
