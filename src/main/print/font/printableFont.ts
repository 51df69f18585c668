import { type Contour, type OutlinePoint, quadraticContours } from "./quadraticContours";

type Tables = Map<string, Uint8Array>;
type Outline = readonly Contour[];

/**
 * The engine puts only TrueType fonts of a single cut into a PDF. In all others it draws each letter anew, and printers send such
 * a file back. Here the same letters come as such a font: whatever places them stays, so every line breaks where it did. A font
 * for which that can't be is given back untouched.
 */
export async function printableFont(font: Uint8Array): Promise<Uint8Array> {
  const tables = readTables(font);
  const isChanged = tables.has("CFF ")
    ? giveOutlines(tables, await outlinesOf(font))
    : tables.has("fvar") && keepOneCut(tables);
  return isChanged ? joinTables(tables) : font;
}

/** Most fonts that one buys for books have outlines of another kind. */
function giveOutlines(tables: Tables, glyphs: readonly Outline[]): boolean {
  const [head, hhea, hmtx] = ["head", "hhea", "hmtx"].map((tag) => tables.get(tag));
  if (!head || !hhea || !hmtx) return false;
  const records = glyphs.map(glyphRecord);
  const places = new DataView(new ArrayBuffer(4 * (records.length + 1)));
  let end = 0;
  records.forEach((record, i) => {
    end += record.length;
    places.setUint32(4 * (i + 1), end);
  });
  for (const tag of ["CFF ", "VORG", "DSIG"]) tables.delete(tag);
  tables.set("glyf", Buffer.concat(records));
  tables.set("loca", new Uint8Array(places.buffer));
  tables.set("maxp", mostPoints(glyphs));
  tables.set("head", withLongPlaces(head));
  tables.set("hmtx", withOwnSides(hmtx, viewOf(hhea).getUint16(34), glyphs));
  return true;
}

async function outlinesOf(font: Uint8Array): Promise<readonly Outline[]> {
  const { default: opentype } = await import("opentype.js"); // the start need not wait for it
  const { glyphs } = opentype.parse(Uint8Array.from(font).buffer);
  return Array.from({ length: glyphs.length }, (_, glyph) => quadraticContours(glyphs.get(glyph).path));
}

/** Many free fonts hold all their weights in one file. A book uses the one that the font calls its own. */
function keepOneCut(tables: Tables): boolean {
  const [cuts, style] = ["fvar", "OS/2"].map((tag) => tables.get(tag));
  if (!cuts || !style || !tables.has("glyf")) return false;
  const view = viewOf(cuts);
  const [axis, axes] = [view.getUint16(4), view.getUint16(8)];
  const isByWeight = axes === 1 && tagAt(cuts, axis) === "wght";
  if (!isByWeight || view.getInt32(axis + 8) / 65536 !== viewOf(style).getUint16(4)) return false;
  for (const tag of ["fvar", "gvar", "avar", "cvar", "HVAR", "VVAR", "MVAR", "STAT", "DSIG"]) tables.delete(tag);
  return true;
}

function readTables(font: Uint8Array): Tables {
  const view = viewOf(font);
  if (!["OTTO", "\0\x01\0\0"].includes(tagAt(font, 0))) return new Map();
  return new Map(
    Array.from({ length: view.getUint16(4) }, (_, i) => {
      const entry = 12 + 16 * i;
      const start = view.getUint32(entry + 8);
      return [tagAt(font, entry), font.subarray(start, start + view.getUint32(entry + 12))];
    }),
  );
}

function tagAt(bytes: Uint8Array, start: number): string {
  return Buffer.from(bytes.subarray(start, start + 4)).toString("latin1");
}

function joinTables(tables: Tables): Uint8Array {
  const sorted = [...tables].sort(([a], [b]) => (a < b ? -1 : 1));
  const steps = Math.floor(Math.log2(sorted.length));
  const index = Buffer.alloc(12 + 16 * sorted.length);
  index.writeUInt32BE(0x00010000, 0);
  [sorted.length, 16 * 2 ** steps, steps, 16 * (sorted.length - 2 ** steps)].forEach((value, i) => {
    index.writeUInt16BE(value, 4 + 2 * i);
  });
  const parts: Uint8Array[] = [index];
  let start = index.length;
  sorted.forEach(([tag, table], i) => {
    const padded = Buffer.alloc(Math.ceil(table.length / 4) * 4);
    padded.set(table);
    index.write(tag, 12 + 16 * i, "latin1");
    [sumOf(padded), start, table.length].forEach((value, j) => {
      index.writeUInt32BE(value, 16 + 16 * i + 4 * j);
    });
    parts.push(padded);
    start += padded.length;
  });
  return Buffer.concat(parts);
}

function sumOf(table: Buffer): number {
  let sum = 0;
  for (let at = 0; at < table.length; at += 4) sum = (sum + table.readUInt32BE(at)) >>> 0;
  return sum;
}

function glyphRecord(contours: Outline): Buffer {
  const points = contours.flat();
  if (points.length === 0) return Buffer.alloc(0);
  let last = -1;
  const ends = contours.map(({ length }) => {
    last += length;
    return last;
  });
  const { left, bottom, right, top } = boxOf(points);
  const steps = (key: "x" | "y") => points.map((point, i) => point[key] - (points[i - 1]?.[key] ?? 0));
  const record = Buffer.concat([
    shorts([contours.length, left, bottom, right, top, ...ends, 0]),
    Buffer.from(points.map(({ isOnLine }) => Number(isOnLine))),
    shorts([...steps("x"), ...steps("y")]),
  ]);
  return Buffer.concat([record, Buffer.alloc(-record.length & 3)]);
}

function boxOf(points: readonly OutlinePoint[]) {
  const [xs, ys] = [points.map(({ x }) => x), points.map(({ y }) => y)];
  return { left: Math.min(...xs), bottom: Math.min(...ys), right: Math.max(...xs), top: Math.max(...ys) };
}

function shorts(values: readonly number[]): Buffer {
  const bytes = Buffer.alloc(2 * values.length);
  values.forEach((value, i) => {
    bytes.writeUInt16BE(value & 0xffff, 2 * i);
  });
  return bytes;
}

function mostPoints(glyphs: readonly Outline[]): Uint8Array {
  const most = (count: (glyph: Outline) => number) =>
    glyphs.reduce((before, glyph) => Math.max(before, count(glyph)), 0);
  const [points, contours] = [most((glyph) => glyph.flat().length), most((glyph) => glyph.length)];
  return shorts([1, 0, glyphs.length, points, contours, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0]);
}

function withLongPlaces(head: Uint8Array): Uint8Array {
  const copy = Uint8Array.from(head);
  viewOf(copy).setInt16(50, 1);
  return copy;
}

/** A TrueType glyph is moved to where this table says that it begins. */
function withOwnSides(hmtx: Uint8Array, widths: number, glyphs: readonly Outline[]): Uint8Array {
  const copy = Uint8Array.from(hmtx);
  const view = viewOf(copy);
  glyphs.forEach((contours, i) => {
    const points = contours.flat();
    const place = i < widths ? 4 * i + 2 : 4 * widths + 2 * (i - widths);
    if (points.length > 0 && place + 2 <= copy.length) view.setInt16(place, boxOf(points).left);
  });
  return copy;
}

function viewOf({ buffer, byteOffset, byteLength }: Uint8Array): DataView {
  return new DataView(buffer, byteOffset, byteLength);
}
