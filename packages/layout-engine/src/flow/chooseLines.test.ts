import { expect, test } from "vitest";
import type { FlowOffset } from "../text/textOffset";
import { chooseLines, type LineEnd, withWholeWord } from "./chooseLines";

const PROSE =
  "En un lu·gar de la Mancha, de cu·yo nom·bre no quie·ro acor·dar·me, no ha mu·cho tiem·po que vi·vía un hi·dal·go de " +
  "los de lan·za en as·ti·lle·ro, adar·ga an·ti·gua, ro·cín fla·co y gal·go co·rre·dor.";

/** All letters, spaces and hyphens are equally wide, and words may part at each "·". */
function placesOf(text: string): readonly LineEnd[] {
  const placeAt = (offset: number): LineEnd => {
    const before = text.slice(0, offset);
    const spaces = before.split(" ").length - (offset === text.length ? 0 : 1);
    const hyphenPx = before.endsWith("·") ? 1 : 0;
    return { offset: offset as FlowOffset, lettersPx: before.replace(/[ ·]/g, "").length, spaces, hyphenPx };
  };
  return [0, ...[...text.matchAll(/[ ·]/g)].map(({ index }) => index + 1), text.length].map(placeAt);
}

function linesOf(text: string, width: number, places = placesOf(text), start = 0): readonly string[] {
  const room = { firstPx: width, otherPx: width, spacePx: 1, fontPx: 2 };
  const ends = chooseLines(places, room, start as FlowOffset)?.map(({ end }) => end) ?? [];
  return ends.map((end, index) => text.slice(ends[index - 1] ?? start, end));
}

test("a line gives a word away when the next one would gape without it", () => {
  const [first, second] = linesOf(PROSE.replaceAll("·", ""), 30);
  expect([first, second]).toEqual(["En un lugar de la Mancha, ", "de cuyo nombre no quiero "]);
  expect(linesOf("una extraordinariamente larga", 12)).toEqual([]);
});

test("no more than three lines in a row end in a hyphen, and from each line on the others stay as they are", () => {
  const text = Array.from({ length: 5 }, () => PROSE).join(" ");
  const longest = [20, 23, 27, 32, 38, 45, 58].map((width) => {
    const lines = linesOf(text, width);
    expect(lines.join("")).toBe(text);
    const start = lines.slice(0, 7).join("").length;
    expect(linesOf(text, width, placesOf(text), start)).toEqual(lines.slice(7));
    const rows = lines.map((line) => (line.endsWith("·") ? "-" : " ")).join("");
    return Math.max(...rows.split(" ").map((row) => row.length));
  });
  expect(Math.max(...longest)).toBe(3);
});

test("a word stays whole where a page ends", () => {
  const parted = linesOf(PROSE, 30)[1] ?? "";
  expect(parted).toMatch(/acor·dar·$/);
  const place = (PROSE.indexOf(parted) + parted.length) as FlowOffset;
  expect(linesOf(PROSE, 30, withWholeWord(placesOf(PROSE), place))[1]).toMatch(/quie·ro $/);
});
