/*
 * Pins down how text is folded, counted in words and written as figures, with the odd cases where
 * a simpler rule would go wrong.
 */
import { expect, test } from "vitest";
import { countWords } from "./countWords";
import { foldPreservingLength, foldText } from "./foldText";
import { formatCount, formatDecimal, formatSize } from "./formatCount";

test.each([
  ["Ñandú ÁRBOL İzmir", "ñandu arbol izmir", "ñandu arbol izmir"],
  ["man\u0303ana cafe\u0301", "mañana cafe", "man\u0303ana cafe\u0301"], // a lone accent keeps its place
  ["😀 STRASSE ß", "😀 strasse ß", "😀 strasse ß"],
])("%s is compared without case and accents", (text, folded, sameLength) => {
  expect(foldText(text)).toBe(folded);
  expect(foldPreservingLength(text)).toBe(sameLength);
});

// In the third case the comma parts "3,5" into two words, and a hyphen between blanks joins
// nothing.
test.each([
  ["—¿Vienes? —preguntó.", 2],
  ["ex-alumno l’eau rock'n'roll", 3],
  ["3,5 - 'año'", 3],
  ["", 0],
])("the words of %s", (text, words) => expect(countWords(text)).toBe(words));

test("counts are written with points", () => {
  expect([0, 100, 1.5 * 2 ** 20, 2 ** 31].map(formatSize)).toEqual(["0 KB", "1 KB", "1,5 MB", "2 GB"]);
  // The arrow function keeps map from handing over the index as the number of digits.
  expect([12.7, 0.1 + 0.2, -2.5, -0.001, 1500].map((number) => formatDecimal(number))).toEqual([
    "12,7",
    "0,3",
    "-2,5",
    "0",
    "1500",
  ]);
  // 999.6 is rounded before the points are set, hence "1.000".
  expect([0, 999.6, 1234, 1234567].map(formatCount)).toEqual(["0", "1.000", "1.234", "1.234.567"]);
});
