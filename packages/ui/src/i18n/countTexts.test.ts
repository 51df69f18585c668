/*
 * Pins the Spanish count labels: singular for 1, plural for 0, a comma in 1,5, and no page text
 * without words.
 */
import { expect, test } from "vitest";
import { pagesLabel, wordsLabel } from "./countTexts";

test.each([
  [0, "0 palabras", ""],
  [1, "1 palabra", "≈ 1 página"],
  [375, "375 palabras", "≈ 1,5 páginas"],
  [1240, "1.240 palabras", "≈ 5 páginas"],
])("%d words are told as %s %s", (words, told, pages) => {
  // At 250 words a page, 375 words make 1,5 pages and 1240 are told as 5.
  expect([wordsLabel(words), pagesLabel(words, 250)]).toEqual([told, pages]);
});
