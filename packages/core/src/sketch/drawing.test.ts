import { expect, test } from "vitest";
import { centroid, distanceToSegment, niceDistance, pathMiddle, simplifyPoints } from "./geometry";
import { ribbonD, samplePath, smoothPathD, straightPathD } from "./pathText";
import { points } from "./points.fixture";
import { roughenPoints, seeded } from "./roughenPoints";

const square = points("0,0 10,0 10,10 0,10");

test("path texts are as short as numbers can be written", () => {
  expect(straightPathD(points("0,0 10,5.25"), true)).toBe("M0 0 L10 5.3 Z");
  expect(straightPathD(points("-0.04,-3.25 1e-7,12"), false)).toBe("M0 -3.2 L0 12");
  expect(smoothPathD(square.slice(0, 2), true)).toBe("M0 0 L10 0");
  expect(smoothPathD(square.slice(0, 3), false)).toBe("M0 0 C1.7 0 8.3 -1.7 10 0 C11.7 1.7 10 8.3 10 10");
  expect(smoothPathD(square, true)).toMatch(/^M0 0( C[-\d. ]+){4} Z$/);
  expect(straightPathD([], true)).toBe("");
});

test("a line is sampled along its curve", () => {
  const samples = samplePath(square, false, true);
  expect(samples).toHaveLength(25);
  expect([samples[8], samples.at(-1)]).toEqual(points("10,0 0,10"));
  expect(samplePath(square, true, true, 2).at(-1)).toEqual([0, 0]);
  expect(samplePath(square, true, false)).toEqual(square);
});

test("a river is a band that widens on its way", () => {
  const line = points("0,0 0.005,0 10,0 20,0");
  expect(ribbonD(line, (travelled) => 4 * travelled)).toBe("M0 0.1 L10 1 L20 2 L20 -2 L10 -1 L0 0 Z");
  expect(ribbonD(line.slice(0, 2), () => 4)).toBe("");
});

test("the same seed gives the same numbers on every machine", () => {
  const next = seeded("abc");
  expect([next(), next(), next()]).toEqual([0.5482987479772419, 0.9753123635891825, 0.02989078755490482]);
  expect(seeded("")()).toBe(0.7234337537083775);
});

test("a rough coast keeps the author's points, and moving one changes only the sides beside it", () => {
  const coast = points("10,10 110,10 110,90 10,90");
  const rough = roughenPoints(coast, true, 1, "isla");
  expect(rough).toHaveLength(4 + 5 + 4 + 5 + 4);
  expect([rough[0], rough[6], rough[11], rough[17]]).toEqual(coast);
  expect(rough.slice(1, 6).every(([, y]) => Math.abs(y - 10) <= 15 && y !== 10)).toBe(true);
  const moved = roughenPoints(points("10,10 110,10 110,90 15,95"), true, 1, "isla");
  expect(moved.slice(0, 12)).toEqual(rough.slice(0, 12));
  expect(roughenPoints(coast, false, 0, "isla")).toEqual(coast);
});

test("a land that goes on beyond the sheet has no coast there", () => {
  const [, ...edge] = roughenPoints(points("0,1300 0,900 300,1100"), true, 1, "cabo").slice(0, 20);
  expect(edge).toHaveLength(19);
  expect(edge.every(([x]) => x === 0)).toBe(true);
});

test("a free-hand line loses the points that say nothing", () => {
  expect(simplifyPoints(points("0,0 5,0 10,0"), 0)).toEqual(points("0,0 10,0"));
  expect(simplifyPoints(points("0,0 4,1 5,3 6,1 10,0"), 2)).toEqual(points("0,0 5,3 10,0"));
});

test("names stand in the middle of a terrain and of a line", () => {
  expect([square, square.toReversed(), square.slice(0, 1), []].map(centroid)).toEqual(points("5,5 5,5 0,0 0,0"));
  expect([square.slice(0, 3), points("3,3 3,3"), []].map(pathMiddle)).toEqual(points("10,0 3,3 0,0"));
  expect(points("3,4 15,0 5,5").map((point) => distanceToSegment(point, [0, 0], [10, 0]))).toEqual([4, 5, 5]);
  expect(distanceToSegment([3, 4], [0, 0], [0, 0])).toBe(5);
});

test("the scale bar shows a round distance", () => {
  expect([0.7, 1, 3.9, 10, 1000, 7300, 0.00002, 0, -5, Infinity].map(niceDistance)).toEqual([
    0.5, 1, 2, 10, 1000, 5000, 0.00002, 1, 1, 1,
  ]);
});
