/*
 * Checks the small pictures of maps and floor plans by looking for pieces of their SVG text. Each
 * test builds a document step by step, keeping the result of every addition, and then draws it
 * once it has content worth showing. The expected strings depend on attribute order and rounding,
 * so a harmless change in the markup can fail them too.
 */
import { expect, test } from "vitest";
import { emptyPlan } from "../plan/plan";
import { addItem, addOpening, addRoom, addWall } from "../plan/planAdditions";
import type { Point } from "../sketch/canvas";
import { addMark, addPath, addShape } from "../sketch/sketchAdditions";
import { newSketchForLevel } from "../sketch/sketchData";
import { mapThumbSvg } from "./mapThumb";
import { planThumbSvg } from "./planThumb";

const corners: Point[] = [
  [100, 100],
  [500, 100],
  [500, 400],
];

test("a map is drawn from the sea upwards, without its names", () => {
  let map = newSketchForLevel("world");
  // The name is markup so that any trace of it in the picture would show up in the last check.
  map = addShape(map, { kind: "land", points: corners, name: "<script>" });
  map = addPath(map, { kind: "river", points: corners.slice(0, 2) });
  map = addMark(map, { kind: "pine", x: 300, y: 200, scale: 0.3 });
  const svg = mapThumbSvg(map);
  expect(svg).toMatch(/^<svg xmlns="http:\/\/www.w3.org\/2000\/svg" viewBox="0 0 2000 1300" role="img"><rect /);
  expect(svg).toContain('d="M100 100L500 100L500 400Z"');
  expect(svg).toContain('<circle cx="300" cy="194.5" r="7.6" fill="#5f8a4a">');
  expect(svg).not.toContain("script");
});

test("a floor is cropped to its walls and rooms, and one without any has no picture", () => {
  const furnished = addItem(emptyPlan(), "planta-1", { kind: "desk", x: 300, y: 200 });
  expect(planThumbSvg(furnished, 20)).toBe("");
  let plan = addWall(furnished, "planta-1", { points: corners, thickness: 1 });
  plan = addRoom(plan, "planta-1", { points: corners, material: "wood" });
  plan = addOpening(plan, "planta-1", { kind: "door", x: 300, y: 100, width: 90 });
  const svg = planThumbSvg(plan, 20, 5);
  // The corners span 100 to 500 across and 100 to 400 down; 40 more on each side gives 480 by 380
  // from 60, 60.
  expect(svg).toContain('viewBox="60 60 480 380"');
  expect(svg).toContain('fill="#cfa97a"');
  expect(svg).toContain('stroke-width="3" stroke-linejoin="miter"');
  // The door is drawn around its own middle, so its 90 start at -45, and the group then moves it
  // to its place on the level upper wall.
  expect(svg).toContain('<g transform="translate(300 100) rotate(0)"><rect x="-45" y="-9" width="90" height="18"');
});
