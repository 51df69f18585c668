import { expect, test } from "vitest";
import { readYear } from "./readYear";

test.each([
  ["312", 312],
  [" −44 ", -44],
  ["5,7", 5],
  ["12.500", 12_500],
  ["300 a. C.", -300],
  ["1.200 a.C.", -1200],
  ["44 antes de Cristo", -44],
  ["14 d. C.", 14],
  ["", null],
  ["tercer mes", undefined],
])("the year «%s» reads as %s", (typed, year) => {
  expect(readYear(typed)).toBe(year);
});
