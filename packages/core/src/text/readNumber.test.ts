/*
 * Checks that a point before exactly three digits parts thousands, unless the number begins with
 * zero: "1.500" is 1500, but "0.125" stays a fraction.
 */
import { expect, test } from "vitest";
import { readNumber } from "./readNumber";

test.each([
  ["312", 312],
  [" 3,5 ", 3.5],
  [",25", 0.25],
  ["1.5", 1.5],
  ["1.500", 1500],
  ["-", undefined],
  ["12 500", 12_500],
  ["1.234.567,89", 1_234_567.89],
  ["0.125", 0.125],
  ["1.2345", 1.2345],
  ["−45", -45],
  ["- 2,5", -2.5],
  ["1,234,567", undefined],
  ["4 km", undefined],
  ["0x10", undefined],
  ["", undefined],
])("«%s» is read as %s", (typed, number) => expect(readNumber(typed)).toBe(number));
