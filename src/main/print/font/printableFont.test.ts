import { expect, test } from "vitest";
import { cffOutlines } from "./cffOutlines";
import { printableFont } from "./printableFont";

/** A list as such a table has it: how many, where each ends, and all of them in a row. */
function index(...items: readonly (readonly number[])[]): readonly number[] {
  if (items.length === 0) return [0, 0];
  let end = 1;
  const ends = items.map(({ length }) => {
    end += length;
    return end;
  });
  return [0, items.length, 1, 1, ...ends, ...items.flat()];
}

/** A font with these glyphs, each a program, and one routine that all of them may call. */
function tableOf(...programs: readonly (readonly number[])[]): Uint8Array {
  const before = (top: readonly number[]) => [1, 0, 4, 1, ...index([65]), ...index(top), ...index(), ...index(ROUTINE)];
  const place = before([0, 0]).length;
  return Uint8Array.from([...before([n(place), 17]), ...index(...programs)]);
}

const n = (value: number) => value + 139;
const [MOVE, LEVEL, LINE, CURVE, HINTS, MASK, CALL, RETURN, END] = [21, 6, 5, 31, 18, 19, 29, 11, 14];
const ROUTINE = [n(0), n(50), LINE, RETURN];

test.each([
  ["lines, with a routine", [n(10), n(0), MOVE, n(40), LEVEL, n(-107), CALL, END], "10,0 50,0 50,50"],
  ["hints and the width before them", [n(9), n(1), n(2), HINTS, n(3), n(4), MASK, 0xc0, n(5), n(5), MOVE, END], "5,5"],
  ["a curve", [n(0), n(0), MOVE, n(4), n(2), n(2), n(4), CURVE, END], "0,0 (6,0) 6,6"],
])("a glyph is drawn with %s", (_what, program, expected) => {
  const contours = cffOutlines(tableOf(program))[0] ?? [];
  const drawn = contours.flat().map(({ x, y, isOnLine }) => (isOnLine ? `${x},${y}` : `(${x},${y})`));
  expect(drawn.join(" ")).toBe(expected);
});

test("a font gets other outlines, and keeps all that places its letters", () => {
  const tables = {
    "CFF ": tableOf([END], [n(10), n(-5), MOVE, n(40), LEVEL, n(-107), CALL, END]),
    GPOS: Uint8Array.of(1, 2, 3, 4, 5),
    head: new Uint8Array(54),
    hhea: new Uint8Array(36).with(35, 1),
    hmtx: Uint8Array.of(0, 60, 0, 0, 0, 0),
  };
  const font = printableFont(fontOf(tables));
  const after = tablesOf(font);
  expect(Object.keys(after)).toEqual(["GPOS", "glyf", "head", "hhea", "hmtx", "loca", "maxp"]);
  expect(after.GPOS).toEqual(tables.GPOS);
  expect([...(after.hmtx ?? [])]).toEqual([0, 60, 0, 0, 0, 10]);
  expect([...(after.loca ?? [])]).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, after.glyf?.length]);
  const box = [0, 1, 0, 10, 0xff, 0xfb, 0, 50, 0, 45];
  expect([...(after.glyf ?? [])].slice(0, 10)).toEqual(box);
  expect(printableFont(font)).toBe(font);
});

test.each([
  ["is left with its own one", "wght", 400, 1, ["OS/2", "glyf"]],
  ["stays whole when the book is in another", "wght", 300, 1, ["OS/2", "fvar", "glyf", "gvar"]],
  ["stays whole when it also changes with the size", "opsz", 400, 2, ["OS/2", "fvar", "glyf", "gvar"]],
])("a font of many weights %s", (_what, axis, weight, axes, expected) => {
  const fvar = Buffer.alloc(36);
  fvar.writeUInt16BE(16, 4);
  fvar.writeUInt16BE(axes, 8);
  fvar.write(axis, 16, "latin1");
  fvar.writeUInt16BE(weight, 24);
  const tables = { "OS/2": Uint8Array.of(0, 4, 0, 0, 400 >> 8, 400 & 0xff), fvar, glyf: fvar, gvar: fvar };
  expect(Object.keys(tablesOf(printableFont(fontOf(tables, "\0\x01\0\0"))))).toEqual(expected);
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
