import { expect, test } from "vitest";
import { moveNode } from "./moveNode";
import { binderFrom, outlineOf } from "./outlineText.fixture";
import { stepNode } from "./stepNode";

const now = new Date("2026-03-01T10:00:00.000Z");

test.each([
  ["past its neighbour", "I(a b c)", "a", "I(b a c)"],
  ["out of its folder", "I(a b) c", "b", "I(a) b c"],
  ["into an open folder, as its first", "a I(b)", "a", "I(a b)"],
  ["into an empty folder", "a I()", "a", "I(a)"],
  ["past a closed folder", "a closed(b)", "a", "closed(b) a"],
  ["a folder with all it holds", "I(a) II(b)", "I", "II(I(a) b)"],
])("one line down: %s, and up again to where it was", (_rule, before, id, after) => {
  const step = (binder: ReturnType<typeof binderFrom>, direction: -1 | 1) => {
    const place = stepNode(binder, id, direction, (folder) => folder.id !== "closed");
    return place ? moveNode(binder, id, place.parentId, place.index, now) : binder;
  };
  const moved = step(binderFrom(before), 1);
  expect(outlineOf(moved)).toBe(after);
  expect(outlineOf(step(moved, -1))).toBe(before);
});

test("a section is never left", () => {
  const binder = binderFrom("a b");
  expect(stepNode(binder, "a", -1, () => true)).toBeNull();
  expect(stepNode(binder, "b", 1, () => true)).toBeNull();
});
