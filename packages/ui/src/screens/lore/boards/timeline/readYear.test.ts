import { expect, test } from "vitest";
import { readYear } from "./readYear";

test.each([
  ["312", 312],
  [" -44 ", -44],
  ["5,7", 5],
  ["1.234", 1],
  ["44 a. C.", null],
  ["", null],
])("the year «%s» reads as %s", (typed, year) => {
  expect(readYear(typed)).toBe(year);
});
