/*
 * Checks which files of a font family are taken, from lists written as fc-list would print them.
 */
import { expect, test } from "vitest";
import { cutsIn } from "./installedFonts";

test.each([
  [
    "all four cuts",
    ["80|0|R.otf", "80|100|I.otf", "200|0|B.otf", "200|100|Z.otf", "100|0|R.t1"],
    "400R 400Ii 700B 700Zi",
  ],
  ["a regular one alone", ["80|0|R.otf", "50|0|L.otf"], "400R"],
  ["no bold one, but another that is heavier", ["80|0|R.otf", "180|0|D.otf"], ""],
  ["files of two kinds", ["80|0|R.otf", "80|0|R.ttf"], ""],
  ["nothing", [], ""],
])("of a family with %s a book takes the cuts that the engine would", (_what, lines, expected) => {
  // Fills in the width and folder: "80|0|R.otf" becomes "80|0|100|/f/R.otf". Below, the slice
  // leaves just the R, giving "400R".
  const list = lines.map((line) => line.replace(/(?<=\|\d+)\|/, "|100|/f/")).join("\n");
  const taken = cutsIn(list).map(({ path, weight, italic }) => `${weight}${path.slice(3, -4)}${italic ? "i" : ""}`);
  expect(taken.join(" ")).toBe(expected);
});
