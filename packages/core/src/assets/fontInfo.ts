/*
 * Finds out the family, style, weight and slant of a font from the bytes of its file. For
 * uncompressed fonts it reads the table directory, picks the best names and then lets the numeric
 * tables correct what the words of the style suggest. Whenever this gives no family, the
 * description comes from the file name instead. All numbers pass through one bounds-checked
 * reader, so damaged offsets lead to zeros or missing names rather than to errors.
 */
import { detectFontType } from "./assetType";
import { type FontInfo, fontInfoFromFilename, shownStyle, styleFromText } from "./fontName";

/** Family and style as the font itself tells them; what its file's name tells when its tables cannot be read. */
export function readFontInfo(bytes: Uint8Array, fileName: string): FontInfo {
  const type = detectFontType(bytes);
  const isReadable = type?.ext === "ttf" || type?.ext === "otf"; // the others are compressed
  return (isReadable && fromTables(bytes)) || fontInfoFromFilename(fileName);
}

interface Table {
  readonly offset: number;
  readonly length: number;
}

/**
 * Gives null when there is no name table or no family in it, which sends the caller on to the file
 * name.
 */
function fromTables(bytes: Uint8Array): FontInfo | null {
  const read = numbersOf(bytes);
  const tables = readTables(bytes, read);
  const nameTable = tables.get("name");
  if (!nameTable) return null;
  const names = readNames(bytes, read, nameTable);
  // Names 16 and 17 hold the full family and style. In 1 and 2, large families are split up into
  // groups of at most four styles, so those serve only as a fallback.
  const family = names.get(16) ?? names.get(1);
  if (!family) return null;
  const style = names.get(17) ?? names.get(2) ?? "";

  let { weight, italic } = styleFromText(style);
  const os2 = tables.get("OS/2");
  if (os2 && os2.length >= 64) {
    const weightClass = read.uint16(os2.offset + 4);
    // A value out of range, such as 50 or the 0 of a cut file, leaves the weight found in the
    // style's words.
    if (weightClass >= 100 && weightClass <= 1000) weight = weightClass;
    // Italic can only be switched on here, by bit 0 of the selection flags, and below by bit 1 of
    // the style flags in head; a clear bit does not overrule the words.
    italic ||= (read.uint16(os2.offset + 62) & 1) !== 0;
  }
  const head = tables.get("head");
  if (head && head.length >= 46) italic ||= (read.uint16(head.offset + 44) & 2) !== 0;
  return { family: family.slice(0, 120), style: shownStyle(style), weight, italic };
}

function readTables(bytes: Uint8Array, read: Numbers): ReadonlyMap<string, Table> {
  const tables = new Map<string, Table>();
  const count = read.uint16(4);
  // With an implausible number of tables the map stays empty, and the font counts as unreadable.
  if (count > 200) return tables;
  for (let at = 12; at < 12 + count * 16 && at + 16 <= bytes.length; at += 16) {
    const tag = String.fromCharCode(...bytes.subarray(at, at + 4));
    tables.set(tag, { offset: read.uint32(at + 8), length: read.uint32(at + 12) });
  }
  return tables;
}

/** The best text for each name id: fonts repeat their names for old systems and in other languages. */
function readNames(bytes: Uint8Array, read: Numbers, table: Table): ReadonlyMap<number, string> {
  const best = new Map<number, { text: string; score: number }>();
  const end = Math.min(bytes.length, table.offset + table.length);
  // The table gives this start relative to itself, and each record's offset counts from here.
  const strings = table.offset + read.uint16(table.offset + 4);
  const count = read.uint16(table.offset + 2);
  for (let i = 0, at = table.offset + 6; i < count && at + 12 <= end; i++, at += 12) {
    const platform = read.uint16(at);
    const id = read.uint16(at + 6);
    const start = strings + read.uint16(at + 10);
    const raw = bytes.subarray(start, start + read.uint16(at + 8));
    // A text shorter than its record promises was cut off, and half a name is worse than none.
    if (raw.length < read.uint16(at + 8) || ![0, 1, 3].includes(platform)) continue;
    const text = (platform === 1 ? String.fromCharCode(...raw) : utf16(raw)).trim();
    const isEnglish = read.uint16(at + 4) === 1033;
    const score = platform !== 3 ? 1 : isEnglish ? 3 : 2;
    // Strictly greater, so among equal scores the first record stays.
    if (text !== "" && score > (best.get(id)?.score ?? 0)) best.set(id, { text, score });
  }
  return new Map(Array.from(best, ([id, { text }]) => [id, text]));
}

function utf16(bytes: Uint8Array): string {
  // Clears the lowest bit of the length: 7 bytes are read as 6, since each unit takes two.
  return new TextDecoder("utf-16be").decode(bytes.subarray(0, bytes.length & ~1));
}

type Numbers = ReturnType<typeof numbersOf>;

/** Past the end of the file every number reads as 0, so a cut font needs no checks. */
function numbersOf(bytes: Uint8Array) {
  // The array may be a window into a larger buffer, so its own offset has to go along. DataView
  // reads the high byte first by default, as fonts store their numbers.
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  return {
    uint16: (at: number) => (at + 2 <= bytes.length ? view.getUint16(at) : 0),
    uint32: (at: number) => (at + 4 <= bytes.length ? view.getUint32(at) : 0),
  };
}
