/*
 * Checks the first and last page, counted from 0, that pdfRange gives for each scope, with limits
 * and odd input.
 */
import { expect, test } from "vitest";
import { type PdfScope, pdfRange } from "./pdfRange";

test.each<[PdfScope, number, object, number, number]>([
  ["page", 15, {}, 15, 15],
  ["book", 15, {}, 0, 44],
  ["chapter", 15, {}, 12, 29],
  ["chapter", 40, {}, 30, 44],
  ["chapter", 1, { titlePages: [5, 9] }, 0, 4],
  ["range", 0, { from: 9, to: 4 }, 3, 8],
  ["range", 0, { from: 0, to: 500 }, 0, 44],
  ["range", 0, { from: Number.NaN }, 0, 44],
  ["book", 0, { count: 0 }, 0, 0],
])("of a book of 45 pages, «%s» at %i prints from %o", (scope, active, more, from, to) => {
  // `more` is spread last, so a row can replace the count, the chapter starts or the typed pages.
  expect(pdfRange(scope, { count: 45, active, titlePages: [0, 12, 30], ...more })).toEqual({ from, to });
});
