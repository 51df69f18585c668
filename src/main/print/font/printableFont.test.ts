import { Font, Glyph, Path, parse } from "opentype.js";
import { expect, test } from "vitest";
import { printableFont } from "./printableFont";
import { quadraticContours } from "./quadraticContours";

/** A half circle on a line. */
function halfCircle(): Path {
  const path = new Path();
  path.moveTo(0, 100);
  path.curveTo(0, 375, 225, 600, 500, 600);
  path.curveTo(775, 600, 1000, 375, 1000, 100);
  path.close();
  return path;
}

test("a curve stays where it was", () => {
  const [points = []] = quadraticContours(halfCircle());
  const radii = points.filter(({ isOnLine }) => isOnLine).map(({ x, y }) => Math.hypot(x - 500, y - 100));
  expect(radii.length).toBeGreaterThan(4);
  for (const radius of radii) expect(Math.abs(radius - 500)).toBeLessThan(2);
});

test("a font gets other outlines, and keeps all that places its letters", async () => {
  const letter = { advanceWidth: 600, unicode: 68, name: "D", path: halfCircle() };
  const glyphs = [new Glyph({ name: ".notdef", advanceWidth: 500, path: new Path() }), new Glyph(letter)];
  const names = { familyName: "Prueba", styleName: "Regular", unitsPerEm: 1000, ascender: 800, descender: -200 };
  const written = new Uint8Array(new Font({ ...names, glyphs }).toArrayBuffer());
  const before: ReturnType<typeof tablesOf> = { ...tablesOf(written), BASE: Uint8Array.of(1, 2, 3, 4, 5) };

  const font = await printableFont(fontOf(before));
  const after = tablesOf(font);
  expect(Object.keys(after)).toEqual(expect.arrayContaining(["glyf", "loca"]));
  expect(after).toMatchObject({ BASE: before.BASE, cmap: before.cmap, hhea: before.hhea });
  const drawn = parse(Uint8Array.from(font).buffer).charToGlyph("D");
  expect(drawn.advanceWidth).toBe(600);
  expect(drawn.getBoundingBox()).toMatchObject({ x1: 0, y1: 100, x2: 1000, y2: 600 });
  expect(await printableFont(font)).toBe(font);
});

test.each([
  ["is left with its own one", "wght", 400, 1, ["OS/2", "glyf"]],
  ["stays whole when the book is in another", "wght", 300, 1, ["OS/2", "fvar", "glyf", "gvar"]],
  ["stays whole when it also changes with the size", "opsz", 400, 2, ["OS/2", "fvar", "glyf", "gvar"]],
])("a font of many weights %s", async (_what, axis, weight, axes, expected) => {
  const fvar = Buffer.alloc(36);
  fvar.writeUInt16BE(16, 4);
  fvar.writeUInt16BE(axes, 8);
  fvar.write(axis, 16, "latin1");
  fvar.writeUInt16BE(weight, 24);
  const tables = { "OS/2": Uint8Array.of(0, 4, 0, 0, 400 >> 8, 400 & 0xff), fvar, glyf: fvar, gvar: fvar };
  expect(Object.keys(tablesOf(await printableFont(fontOf(tables, "\0\x01\0\0"))))).toEqual(expected);
});

function fontOf(tables: Readonly<Record<string, Uint8Array>>, kind = "OTTO"): Uint8Array {
  const entries = Object.entries(tables);
  const index = Buffer.alloc(12 + 16 * entries.length);
  index.write(kind, "latin1");
  index.writeUInt16BE(entries.length, 4);
  let start = index.length;
  entries.forEach(([tag, { length }], i) => {
    index.write(tag, 12 + 16 * i, "latin1");
    index.writeUInt32BE(start, 20 + 16 * i);
    index.writeUInt32BE(length, 24 + 16 * i);
    start += length;
  });
  return Buffer.concat([index, ...entries.map(([, table]) => table)]);
}

function tablesOf(font: Uint8Array): Readonly<Record<string, Uint8Array>> {
  const bytes = Buffer.from(font);
  const entries = Array.from({ length: bytes.readUInt16BE(4) }, (_, i) => {
    const [start, length] = [bytes.readUInt32BE(20 + 16 * i), bytes.readUInt32BE(24 + 16 * i)];
    return [bytes.toString("latin1", 12 + 16 * i, 16 + 16 * i), Uint8Array.from(bytes.subarray(start, start + length))];
  });
  return Object.fromEntries(entries);
}
