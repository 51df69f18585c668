/*
 * Checks the reckoning of a drag without any pointer: where a frame lands, which lines it holds
 * to, in what order lines are offered, and what cropping changes. The drags start from one shared
 * frame.
 */
import { expect, test } from "vitest";
import { dragFrame, roundRect, snapTargetsFor } from "./dragFrame";

const start = { x: 10, y: 10, width: 40, height: 20 };
const page = { width: 140, height: 210, left: 20, right: 15, top: 18, bottom: 20 };
const magnet = { targets: snapTargetsFor(page, []), reachMm: 1.5875 };

test("a dragged frame holds to the nearest line, and tells which", () => {
  // x comes to 19, one short of the left margin at 20 and within reach. y comes to 50, near no
  // line, so `ys` is empty.
  expect(dragFrame({ start, grip: "move", dxMm: 9, dyMm: 40, magnet })).toEqual({
    rect: { ...start, x: 20, y: 50 },
    lines: { xs: [20], ys: [] },
  });
  const free = dragFrame({ start, grip: "move", dxMm: 9, dyMm: 40 });
  expect(free.rect.x).toBe(19);
});

test("page lines come before margins, other frames and guides", () => {
  const guides = [
    { orientation: "vertical", position: 5 },
    { orientation: "horizontal", position: 6 },
  ];
  expect(snapTargetsFor(page, [start], guides)).toEqual({
    xs: [0, 70, 140, 20, 125, 10, 30, 50, 5],
    ys: [0, 105, 210, 18, 190, 10, 20, 30, 6],
  });
});

test("by a corner a picture keeps its proportions, by a side it doesn't", () => {
  const bySide = dragFrame({ start, grip: "e", dxMm: 10, dyMm: 2, keepsAspect: true });
  // The width grows from 40 to 50, so the height grows by the same 1.25, and not by the 2 that
  // were dragged.
  const byCorner = dragFrame({ start, grip: "se", dxMm: 10, dyMm: 2, keepsAspect: true });
  expect([bySide.rect.height, byCorner.rect.height]).toEqual([20, 25]);
});

test("while cropping the picture moves under its frame, and the frame over its picture", () => {
  const crop = { x: 0.25, y: 0.25, width: 0.5, height: 0.5 };
  // Half the picture fills 40 mm, so all of it is 80 wide and 8 mm are a tenth: 0.25 becomes 0.15.
  const panned = dragFrame({ start, grip: "move", dxMm: 8, dyMm: 0, crop, magnet });
  expect(panned).toEqual({ rect: start, crop: { ...crop, x: 0.15 } });
  // Three quarters of those 80 lie to the right of the frame's left edge, hence 60.
  const resized = dragFrame({ start, grip: "e", dxMm: 500, dyMm: 0, crop });
  expect(resized.rect.width).toBe(60); // no further than the picture reaches
});

test("tenths of a millimetre are stored", () => {
  expect(roundRect({ x: 10.04, y: 3.25, width: 20.16, height: 2 })).toEqual({ x: 10, y: 3.3, width: 20.2, height: 2 });
});
