/*
 * Checks how a 40 by 20 box centred on (100, 100) follows a dragged handle, and how a pointer
 * position becomes a turning angle.
 */
import { expect, test } from "vitest";
import { points } from "./points.fixture";
import { angleFromPointer, type ResizeHandle, resizeBox } from "./rotatedBox";

const box = { x: 100, y: 100, width: 40, height: 20, angle: 0 };

// In the first row the left side lies at 80 and the pointer at 150, so the width is 70 and the
// centre moves to 80 + 35 = 115.
test.each<[string, ResizeHandle, readonly [number, number], boolean, number, Partial<typeof box>]>([
  ["the left side stays", "e", [150, 130], true, 0, { x: 115, width: 70 }],
  ["the right side stays", "w", [60, 100], false, 0, { x: 90, width: 60 }],
  ["a corner keeps the proportions", "se", [140, 140], true, 0, { x: 130, y: 115, width: 100, height: 50 }],
  ["a corner is free", "se", [140, 140], false, 0, { x: 110, y: 115, width: 60, height: 50 }],
  ["a box never flips", "n", [100, 130], false, 0, { y: 108, height: 4 }],
  ["a turned box grows along its own side", "e", [100, 150], false, 90, { y: 115, width: 70, angle: 90 }],
  ["a limit keeps the proportions", "se", [9000, 100], true, 0, { x: 2080, y: 1090, width: 4000, height: 2000 }],
  ["the smallest size keeps them too", "se", [0, 0], true, 0, { x: 84, y: 92, width: 8, height: 4 }],
])("%s", (_rule, handle, pointer, keepRatio, angle, changed) => {
  const resized = resizeBox({ ...box, angle }, handle, pointer, { keepRatio });
  // A row names only what differs from the unturned box, so the turned one has to repeat its
  // angle.
  const expected = { ...box, ...changed };
  for (const side of ["x", "y", "width", "height", "angle"] as const)
    expect(resized[side]).toBeCloseTo(expected[side], 6);
});

test("the turning handle faces the pointer", () => {
  // Degrees run clockwise from straight up, with y growing downwards.
  const at = (degrees: number) => [Math.sin((degrees * Math.PI) / 180), -Math.cos((degrees * Math.PI) / 180)] as const;
  // Straight down gives -180, never 180.
  expect(points("0,-5 5,0 -5,0 0,5").map((pointer) => angleFromPointer([0, 0], pointer))).toEqual([0, 90, -90, -180]);
  // 52 / 15 rounds to 3 steps and 53 / 15 to 4.
  expect([at(52), at(53)].map((pointer) => angleFromPointer([0, 0], pointer, true))).toEqual([45, 60]);
  expect(angleFromPointer([0, 0], at(33.333))).toBe(33.3);
});
