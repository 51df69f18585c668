import { type Contour, Pen } from "./pen";

/** Draws every glyph of a "CFF " table, which keeps its outlines as small programs. Fails on what only very old fonts do. */
export function cffOutlines(table: Uint8Array): readonly (readonly Contour[])[] {
  const names = readIndex(table, table[2] ?? 0);
  const tops = readIndex(table, names.end);
  const strings = readIndex(table, tops.end);
  const shared = readIndex(table, strings.end).items;
  const top = readDict(tops.items[0]);
  const programs = readIndex(table, numberOf(top, CHAR_STRINGS)).items;
  const parts = top.has(FONT_PARTS) ? readIndex(table, numberOf(top, FONT_PARTS)).items.map(readDict) : [top];
  const own = parts.map((part) => ownRoutines(table, part));
  const partOf = top.has(PART_OF_GLYPH) ? readParts(table, numberOf(top, PART_OF_GLYPH), programs.length) : [];
  return programs.map((program, glyph) => draw(program, shared, own[partOf[glyph] ?? 0] ?? []));
}

type Bytes = Uint8Array;
type Dict = ReadonlyMap<number, readonly number[]>;

const [CHAR_STRINGS, PRIVATE, ROUTINES] = [17, 18, 19];
/** The second byte of an operator that has two. */
const LONG = 1200;
const [FONT_PARTS, PART_OF_GLYPH] = [LONG + 36, LONG + 37];

function readIndex(table: Bytes, start: number): { readonly items: readonly Bytes[]; readonly end: number } {
  const count = unsigned(table, start, 2);
  if (count === 0) return { items: [], end: start + 2 };
  const size = unsigned(table, start + 2, 1);
  const base = start + 2 + (count + 1) * size;
  const places = Array.from({ length: count + 1 }, (_, i) => base + unsigned(table, start + 3 + i * size, size));
  return { items: places.slice(1).map((end, i) => table.subarray(places[i], end)), end: places[count] ?? base };
}

function readDict(bytes: Bytes = new Uint8Array()): Dict {
  const entries = new Map<number, readonly number[]>();
  let values: number[] = [];
  for (let at = 0; at < bytes.length; ) {
    const first = bytes[at] ?? 0;
    if (first <= 21) {
      const isLong = first === 12;
      entries.set(isLong ? LONG + (bytes[at + 1] ?? 0) : first, values);
      values = [];
      at += isLong ? 2 : 1;
    } else if (first === 29) {
      values.push(unsigned(bytes, at + 1, 4) | 0);
      at += 5;
    } else if (first === 30) {
      // A fraction, two digits a byte. None of those matters here.
      while (((bytes[++at] ?? 0xff) & 0xf) !== 0xf);
      values.push(Number.NaN);
      at++;
    } else {
      const { value, end } = readNumber(bytes, at);
      values.push(value);
      at = end;
    }
  }
  return entries;
}

function numberOf(dict: Dict, key: number): number {
  return dict.get(key)?.[0] ?? 0;
}

function ownRoutines(table: Bytes, part: Dict): readonly Bytes[] {
  const [size = 0, start = 0] = part.get(PRIVATE) ?? [];
  const place = readDict(table.subarray(start, start + size)).get(ROUTINES)?.[0];
  return place ? readIndex(table, start + place).items : [];
}

/** Large fonts have several parts, each with routines of its own. */
function readParts(table: Bytes, start: number, glyphs: number): readonly number[] {
  if (table[start] === 0) return [...table.subarray(start + 1, start + 1 + glyphs)];
  const ranges = Array.from({ length: unsigned(table, start + 1, 2) }, (_, i) => start + 3 + 3 * i);
  return ranges.flatMap((range) => {
    const length = unsigned(table, range + 3, 2) - unsigned(table, range, 2);
    return Array<number>(length).fill(table[range + 2] ?? 0);
  });
}

function draw(program: Bytes, shared: readonly Bytes[], own: readonly Bytes[]): readonly Contour[] {
  const pen = new Pen();
  let values: number[] = [];
  let hints = 0;

  /** Gives whether the glyph is finished. */
  function run(code: Bytes | undefined, depth = 0): boolean {
    if (!code || depth > 10) throw new Error("A glyph calls a routine that isn't there.");
    for (let at = 0; at < code.length; ) {
      const first = code[at] ?? 0;
      if (first === 28 || first >= 32) {
        const { value, end } = readNumber(code, at);
        values.push(value);
        at = end;
        continue;
      }
      at++;
      if (first === 11) return false;
      if (first === 10 || first === 29) {
        const routines = first === 10 ? own : shared;
        if (run(routines[(values.pop() ?? 0) + biasOf(routines)], depth + 1)) return true;
        continue;
      }
      if (first === 14) {
        if (values.length >= 4) throw new Error("A glyph is made of two others.");
        return true;
      }
      const operator = first === 12 ? LONG + (code[at++] ?? 0) : first;
      const step = STEPS[operator];
      if (HINTS.has(operator)) hints += values.length >> 1;
      else if (step) step(pen, values);
      else throw new Error(`A glyph is drawn with the unknown operator ${operator}.`);
      if (first === 19 || first === 20) at += (hints + 7) >> 3;
      values = [];
    }
    return false;
  }

  run(program);
  return pen.contours;
}

const HINTS = new Set([1, 3, 18, 19, 20, 23]);

function biasOf({ length }: readonly Bytes[]): number {
  return length < 1240 ? 107 : length < 33900 ? 1131 : 32768;
}

type Step = (pen: Pen, values: number[]) => void;

/** What the operators of a glyph draw, with the names that the format gives them. */
const STEPS: Readonly<Record<number, Step>> = {
  /** rmoveto. The first move of a glyph may have its width before it. */
  21: (pen, v) => pen.move(v.at(-2) ?? 0, v.at(-1) ?? 0),
  /** hmoveto, vmoveto */
  22: (pen, v) => pen.move(v.at(-1) ?? 0, 0),
  4: (pen, v) => pen.move(0, v.at(-1) ?? 0),
  /** rlineto, hlineto, vlineto */
  5: drawLines,
  6: (pen, v) => drawCorners(pen, v, true),
  7: (pen, v) => drawCorners(pen, v, false),
  /** rrcurveto, rcurveline, rlinecurve */
  8: drawCurves,
  24(pen, v) {
    drawCurves(pen, v.splice(0, v.length - 2));
    drawLines(pen, v);
  },
  25(pen, v) {
    drawLines(pen, v.splice(0, v.length - 6));
    drawCurves(pen, v);
  },
  /** vvcurveto, hhcurveto */
  26(pen, v) {
    for (let side = v.length % 2 ? next(v) : 0; v.length > 0; side = 0) {
      pen.curve(side, next(v), next(v), next(v), 0, next(v));
    }
  },
  27(pen, v) {
    for (let rise = v.length % 2 ? next(v) : 0; v.length > 0; rise = 0) {
      pen.curve(next(v), rise, next(v), next(v), next(v), 0);
    }
  },
  /** vhcurveto, hvcurveto */
  30: (pen, v) => drawArcs(pen, v, false),
  31: (pen, v) => drawArcs(pen, v, true),
  /** hflex, flex, hflex1, flex1: two curves that are almost a line */
  [LONG + 34](pen, [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0, g = 0]) {
    pen.curve(a, 0, b, c, d, 0);
    pen.curve(e, 0, f, -c, g, 0);
  },
  [LONG + 35]: (pen, v) => drawCurves(pen, v.slice(0, 12)),
  [LONG + 36](pen, [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0, g = 0, h = 0, i = 0]) {
    pen.curve(a, b, c, d, e, 0);
    pen.curve(f, 0, g, h, i, -(b + d + h));
  },
  [LONG + 37](pen, [a = 0, b = 0, c = 0, d = 0, e = 0, f = 0, g = 0, h = 0, i = 0, j = 0, last = 0]) {
    const [across, up] = [a + c + e + g + i, b + d + f + h + j];
    const isLevel = Math.abs(across) > Math.abs(up);
    pen.curve(a, b, c, d, e, f);
    pen.curve(g, h, i, j, isLevel ? last : -across, isLevel ? -up : last);
  },
};

function next(values: number[]): number {
  return values.shift() ?? 0;
}

function drawLines(pen: Pen, v: number[]): void {
  while (v.length > 0) pen.line(next(v), next(v));
}

function drawCurves(pen: Pen, v: number[]): void {
  while (v.length > 0) pen.curve(next(v), next(v), next(v), next(v), next(v), next(v));
}

/** Level and upright lines in turn. */
function drawCorners(pen: Pen, v: number[], startsLevel: boolean): void {
  for (let isLevel = startsLevel; v.length > 0; isLevel = !isLevel) {
    if (isLevel) pen.line(next(v), 0);
    else pen.line(0, next(v));
  }
}

/** Curves that begin level and end upright, and the other way round, in turn. Only the last may end aslant. */
function drawArcs(pen: Pen, v: number[], startsLevel: boolean): void {
  for (let isLevel = startsLevel; v.length > 0; isLevel = !isLevel) {
    const [first, dx, dy, last] = [next(v), next(v), next(v), next(v)];
    const aslant = v.length === 1 ? next(v) : 0;
    if (isLevel) pen.curve(first, 0, dx, dy, aslant, last);
    else pen.curve(0, first, dx, dy, last, aslant);
  }
}

function readNumber(bytes: Bytes, at: number): { readonly value: number; readonly end: number } {
  const [first, second] = [bytes[at] ?? 0, bytes[at + 1] ?? 0];
  if (first === 28) return { value: (unsigned(bytes, at + 1, 2) << 16) >> 16, end: at + 3 };
  if (first < 247) return { value: first - 139, end: at + 1 };
  if (first < 251) return { value: (first - 247) * 256 + second + 108, end: at + 2 };
  if (first < 255) return { value: -(first - 251) * 256 - second - 108, end: at + 2 };
  return { value: (unsigned(bytes, at + 1, 4) | 0) / 65536, end: at + 5 };
}

function unsigned(bytes: Bytes, start: number, size: number): number {
  let value = 0;
  for (let at = start; at < start + size; at++) value = value * 256 + (bytes[at] ?? 0);
  return value;
}
