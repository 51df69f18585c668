/*
 * Checks that new books, their margins, spreads and styles come out with the expected numbers.
 * Most cases start from a fresh book and change one thing in a copy, so no test depends on
 * another.
 */
import { isLayoutBundle } from "@marlevo/core";
import { expect, test } from "vitest";
import { pageGeometry } from "../pages/pageGeometry";
import { spreadsOf } from "../pages/spreads";
import { resolveStyle } from "../styles/resolveStyle";
import { STYLE_IDS } from "../styles/styleIds";
import { createLayoutBundle } from "./createLayoutBundle";
import { currentMargins } from "./currentMargins";
import { PAGE_PRESETS, presetById } from "./pagePresets";

const newBook = (preset?: string) => createLayoutBundle({ id: "libro", preset });

// The text width is the page less its side margins: 152.4 - 23 - 16 = 113.4. The page number
// begins 6 mm below the text: 19 + 187.6 + 6 = 212.6.
test.each([
  [undefined, { x: 23, y: 19, width: 113.4, height: 187.6 }, { x: 23, y: 212.6, width: 113.4, height: 6 }],
  ["pocket", { x: 15, y: 14, width: 84, height: 150 }, { x: 15, y: 170, width: 84, height: 6 }],
])("a new book of the format %s has its text and its page number in place", (preset, main, folio) => {
  expect(newBook(preset).masters[0]?.frames).toMatchObject([main, folio]);
});

test("every format gives back the margins it was made with", () => {
  // A round trip: margins become a text frame, and `currentMargins` works them out again from that
  // frame.
  for (const { id, margins } of PAGE_PRESETS) expect(currentMargins(newBook(id))).toEqual(margins);
  // No preset has this id, so the very object at the head of the list must come back.
  expect(presetById("letter")).toBe(PAGE_PRESETS[0]);
});

test("a stored book can be opened in every format, and not when its pages would have no end", () => {
  for (const { id } of PAGE_PRESETS) expect(isLayoutBundle(newBook(id)), id).toBe(true);
  const { document, masters, styles, pages } = newBook();
  const [master] = masters;
  const low = master?.frames.map((frame) => ({ ...frame, height: 1e-9 }));
  const flat = styles.paragraphStyles.map((style) => ({ ...style, lineHeight: 1e-9 }));
  // Each entry spoils one thing and keeps the rest valid, so a refusal can only come from the huge
  // page, the flat frames or the flat lines.
  const endless = [
    { document: { ...document, defaultPageSize: { width: 1e300, height: 200 } }, masters, styles, pages },
    { document, masters: [{ ...master, frames: low }], styles, pages },
    { document, masters, styles: { ...styles, paragraphStyles: flat }, pages },
  ];
  expect(endless.map(isLayoutBundle)).toEqual([false, false, false]);
});

test("a text frame over the edge of the page leaves no negative margin, and some room for text", () => {
  const book = newBook();
  // Moves every frame of the master, but only the main one counts for the margins.
  const marginsWith = (place: object) => {
    const masters = book.masters.map((master) => ({
      ...master,
      frames: master.frames.map((frame) => ({ ...frame, ...place })),
    }));
    return currentMargins({ ...book, masters });
  };
  // The left edge at -8 counts as 0, and 152.4 + 8 - 113.4 leaves 47 outside. Below, 228.6 - 60 -
  // 187.6 is negative and becomes 0.
  expect(marginsWith({ x: -8, y: 60 })).toEqual({ inside: 0, outside: 47, top: 60, bottom: 0 });
  // The inside margin stops at 152.4 - 10 = 142.4, which keeps 10 mm for text and leaves nothing
  // for the outside.
  expect(marginsWith({ x: 300, width: 5 })).toMatchObject({ inside: 142.4, outside: 0 });
  // Without a master the usual margins stand in.
  expect(currentMargins({ ...book, masters: [] })).toEqual({ top: 19, bottom: 22, inside: 23, outside: 16 });
});

test("the inside margin lies at the spine", () => {
  const book = newBook();
  const singlePages = { ...book, document: { ...book.document, facingPages: false } };
  // Page indexes start at 0, and the first page is a right-hand one. Without facing pages, index 1
  // is a right-hand page too.
  expect(pageGeometry(book, 0)).toMatchObject({ isRight: true, left: 23, right: 16 });
  expect(pageGeometry(book, 1)).toMatchObject({ isRight: false, left: 16, right: 23 });
  expect(pageGeometry(singlePages, 1)).toMatchObject({ isRight: true, left: 23, right: 16 });
});

// Each pair is left and right page index, with null for an empty side. Facing pages begin with a
// lone right page; single pages all stand at the left.
test.each([
  [0, true, []],
  [1, true, [[null, 0]]],
  [
    3,
    true,
    [
      [null, 0],
      [1, 2],
    ],
  ],
  [
    4,
    true,
    [
      [null, 0],
      [1, 2],
      [3, null],
    ],
  ],
  [
    2,
    false,
    [
      [0, null],
      [1, null],
    ],
  ],
])("%i pages, facing: %s, lie open as %j", (count, facing, spreads) => {
  expect(spreadsOf(count, facing)).toEqual(spreads);
});

test("a style takes what it leaves open from those it is based on, also when they go round in a circle", () => {
  const { paragraphStyles } = newBook().styles;
  // Size 9 and line height 10.7 are the header's own, while `widows` comes from the body.
  expect(resolveStyle(paragraphStyles, STYLE_IDS.header)).toMatchObject({
    name: "Encabezado",
    basedOn: null,
    fontSize: 9,
    lineHeight: 10.7,
    widows: 2,
  });
  const circle = [
    { id: "a", name: "A", basedOn: "b", fontSize: 10 },
    { id: "b", name: "B", basedOn: "a", fontSize: 12, bold: true },
  ];
  // The style's own 10 wins over the 12 of "b", only `bold` is taken over, and the search ends on
  // coming back to "a".
  expect(resolveStyle(circle, "a")).toEqual({ id: "a", name: "A", basedOn: null, fontSize: 10, bold: true });
  expect(resolveStyle(circle, "c")).toBeNull();
});
