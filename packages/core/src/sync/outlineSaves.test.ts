import { expect, test } from "vitest";
import { isMadeFrom, joinSaves, readSaves, type SavedOutline, withSave } from "./outlineSaves";

/** Each save in its own second, by a program that names it or by an older one. */
function saved(outline: SavedOutline, last?: SavedOutline, isNamed = true): SavedOutline {
  const rev = outline.rev + 1;
  const updatedAt = new Date(Date.UTC(2026, 2, 1, 10, 0, seconds++)).toISOString();
  return { ...(isNamed ? withSave(outline, rev, last?.saves?.[0]) : outline), rev, updatedAt };
}
let seconds = 1;

const first: SavedOutline = { rev: 1, updatedAt: "2026-03-01T10:00:00.000Z" };
const second = saved(first);
const third = saved(second, second);
const elsewhere = saved(second);
const joined = saved({ ...third, saves: joinSaves(third, elsewhere) }, third);
const byOlder = saved(third, undefined, false);
const putBack = saved(second, third); // a drive has put an older one in place, and the author goes on from there

test.each([
  ["itself", second, second, true],
  ["the one before", third, second, true],
  ["one from before saves were named", third, first, true],
  ["a later one", second, third, false],
  ["another computer's", third, elsewhere, false],
  ["one that it was joined with", joined, elsewhere, true],
  ["one that was joined later", elsewhere, joined, false],
  ["one that an older program saved", saved(byOlder), byOlder, true],
  ["what an older program has changed since", saved(third, third), byOlder, false],
  ["the one that was replaced", putBack, third, false],
  ["the one that replaced it", third, putBack, false],
])("an outline tells whether it was made from another: %s", (_case, outline, past, isPast) => {
  expect(isMadeFrom(outline, past)).toBe(isPast);
});

test("of the saves that a file names no more are read than an outline has: to compare a million would take hours", () => {
  const saves = Array.from({ length: 1000 }, (_, i) => ({ line: `${i}`, rev: 1000 - i }));
  expect(readSaves([null, { line: "x", rev: 1e300 }, ...saves])).toEqual(saves.slice(0, 20));
});
