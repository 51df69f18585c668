import { expect, test } from "vitest";
import { applyDrag, type Grip, keepAspect, type SnapTargets, snapBox } from "./boxes";
import type { Box } from "./units";

const box = (x: number, y: number, width: number, height: number): Box => ({ x, y, width, height });
const frame = box(10, 10, 40, 20);

test.each<[string, Grip, number, number, Box]>([
  ["a move keeps the size", "move", 5, -20, box(15, -10, 40, 20)],
  ["a corner moves its two edges", "ne", 10, -5, box(10, 5, 50, 25)],
  ["an edge stops short of the opposite one", "w", 100, 9, box(48, 10, 2, 20)],
  ["and from the other side too", "s", 0, -100, box(10, 10, 40, 2)],
])("%s", (_rule, grip, dx, dy, after) => {
  expect(applyDrag(frame, grip, dx, dy, 2)).toEqual(after);
});

test.each<[string, Grip, SnapTargets, Box, SnapTargets]>([
  ["the nearest edge holds to its line", "move", { xs: [9, 48], ys: [] }, box(9, 10, 40, 20), { xs: [9], ys: [] }],
  ["the middle too, each way by itself", "move", { xs: [32], ys: [19] }, box(12, 9, 40, 20), { xs: [32], ys: [19] }],
  ["of two equally near the earlier", "move", { xs: [11, 9], ys: [] }, box(11, 10, 40, 20), { xs: [11], ys: [] }],
  ["only the edge that is dragged", "e", { xs: [10, 30, 52], ys: [10] }, box(10, 10, 42, 20), { xs: [52], ys: [] }],
  ["none beyond reach", "move", { xs: [7.9], ys: [60] }, frame, { xs: [], ys: [] }],
])("magnet: %s", (_rule, grip, targets, after, lines) => {
  expect(snapBox(frame, grip, targets, 2, 2)).toEqual({ box: after, lines });
});

test("a picture keeps its proportions and the corner across stays", () => {
  expect(keepAspect(frame, box(10, 10, 50, 22), "se")).toEqual(box(10, 10, 50, 25));
  expect(keepAspect(frame, box(0, 8, 50, 22), "nw")).toEqual(box(0, 5, 50, 25));
});
