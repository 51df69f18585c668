/*
 * Checks the word totals of an outline with counted, uncounted, open and trashed scenes, and that
 * storing a count changes nothing else in a node.
 */
import { expect, test } from "vitest";
import { findRoot } from "./lookups";
import { binderFrom } from "./outlineText.fixture";
import { trashNode } from "./trash";
import { nodesMissingWords, totalWords, withWords } from "./wordTotals";

/**
 * Scene b stays uncounted, so that there is something unknown to report. Folder II goes to the
 * trash after c got its 50 words, which then may show up in no total.
 */
const counted = withWords(withWords(withWords(binderFrom("I(a b) II(c) d"), "a", 100), "c", 50), "d", 7);
const binder = trashNode(counted, "II");
const manuscript = findRoot(binder, "manuscript").id;

// The manuscript stores 100 + 7 = 107 words. With a open at 120 that makes 107 - 100 + 120 = 127;
// with b open at 5 it makes 112, and nothing is unknown any more.
test.each([
  ["a folder counts its living scenes", "I", null, 100, 1],
  ["the open scene stands in for its stored count", manuscript, { id: "a", words: 120 }, 127, 1],
  ["the open scene needs no stored count", manuscript, { id: "b", words: 5 }, 112, 0],
  ["a scene elsewhere changes nothing", "I", { id: "d", words: 9 }, 100, 1],
  ["a scene in the trash changes nothing", manuscript, { id: "c", words: 9 }, 107, 1],
  ["a scene counts itself", "d", { id: "d", words: 9 }, 9, 0],
  ["what is in the trash counts nothing", "II", null, 0, 0],
])("%s", (_rule, id, live, words, unknown) => {
  expect(totalWords(binder, id, live)).toEqual({ words, unknown });
});

test("a new count is no edit of the outline", () => {
  const before = binder.find((node) => node.id === "b");
  const after = withWords(binder, "b", 3);
  expect(after.find((node) => node.id === "b")).toEqual({ ...before, words: 3 });
  expect(withWords(after, "b", 3)).toBe(after);
  expect(nodesMissingWords(binder).map((node) => node.id)).toEqual(["b"]);
  expect(nodesMissingWords(trashNode(binder, "I"))).toEqual([]);
});
