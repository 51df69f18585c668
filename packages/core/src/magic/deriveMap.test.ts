/*
 * Checks that deriveMapFromShape cuts one realm out of a small world and enlarges it into a map of
 * its own. The world is built anew for each call, with fixed ids that the tests use to choose a
 * terrain and to prove that no old id survives. Its measures are picked so that the expected
 * numbers can be worked out by hand.
 */
import { expect, test } from "vitest";
import { type Point, SKETCH_H } from "../sketch/canvas";
import { samplePath } from "../sketch/pathText";
import { addMark, addPath, addShape } from "../sketch/sketchAdditions";
import { updateMark, updateShape } from "../sketch/sketchChanges";
import { newSketchForLevel, type SketchData } from "../sketch/sketchData";
import { deriveMapFromShape } from "./deriveMap";
import { distToPolyline } from "./outlines";

/**
 * The first corner isn't repeated at the end, as shapes keep their outlines open.
 */
const box = (x: number, y: number, width: number, height: number): Point[] => [
  [x, y],
  [x + width, y],
  [x + width, y + height],
  [x, y + height],
];

/** A realm of 400 × 300 with a coast, a river that leaves it and comes back, and a linked town on the edge of the view. */
function world(): SketchData {
  let map = newSketchForLevel("world");
  map = addShape(map, { kind: "land", points: box(300, 300, 1200, 700), name: "Ardemar" }, "coast");
  map = updateShape(map, "coast", { rough: 0.2 });
  map = addShape(map, { kind: "region", points: box(800, 500, 400, 300), name: "Solvane", smooth: false }, "realm");
  // The window around the realm is 342 high, 300 times 1.14, and reaches from y 479 to 821. The
  // stretch at y 100 lies above it, so the river falls into two runs.
  const river: Point[] = [
    [900, 600],
    [900, 100],
    [1000, 100],
    [1000, 600],
  ];
  map = addPath(map, { kind: "river", points: river, name: "Lima" }, "river");
  map = addMark(map, { kind: "town", x: 1000, y: 650, label: "Oteiza" }, "inside");
  map = addMark(map, { kind: "town", x: 400, y: 400, label: "Lejos" }, "outside");
  return updateMark(map, "inside", { mapId: "city-map" });
}

test("a realm becomes a map of its own, larger and with all that lies in it", () => {
  const source = world();
  const derived = deriveMapFromShape(source, "realm");
  // The anchor is the realm's middle on the old map. It coincides with the middle of the canvas,
  // so the town there keeps its coordinates below in spite of the enlargement.
  expect(derived).toMatchObject({ name: "Solvane", level: "region", anchor: [1000, 650] });
  const { data } = derived ?? { data: source };
  expect(data).toMatchObject({ level: "region", widthMeters: 1_052_308, sea: source.sea });
  // The coast had a roughness of 0.2 and is raised to 0.45, the least for land seen from nearer.
  expect(data.shapes).toMatchObject([
    { name: "Ardemar", rough: 0.45 },
    { name: "Solvane", kind: "region" },
  ]);
  // The border is added before the source's paths and has no name, hence the trailing space. Both
  // pieces of the river keep theirs.
  expect(data.paths.map(({ kind, name }) => `${kind} ${name}`)).toEqual(["border ", "river Lima", "river Lima"]);
  expect(data.marks).toMatchObject([{ label: "Oteiza", mapId: "city-map", x: 1000, y: 650 }]);
  const ids = [...data.shapes, ...data.paths, ...data.marks].map(({ id }) => id);
  expect(ids.filter((id) => ["coast", "realm", "river", "inside"].includes(id))).toEqual([]);
});

test("the border of a realm with round edges lies on its outline", () => {
  const { shapes = [], paths = [] } =
    deriveMapFromShape(updateShape(world(), "realm", { smooth: true }), "realm")?.data ?? {};
  // Outline points above or below the canvas are skipped, because the border is clipped to the
  // window.
  const outline = samplePath(shapes[1]?.points ?? [], true, true).filter(([, y]) => y > 0 && y < SKETCH_H);
  const borders = paths.filter(({ kind }) => kind === "border");
  expect(outline.length).toBeGreaterThan(10);
  for (const place of outline) {
    // Clipping may leave several borders, so the nearest one counts. The tolerance leaves room for
    // rounding and simplifying.
    expect(Math.min(...borders.map(({ points }) => distToPolyline(place, points)))).toBeLessThan(3);
  }
});

test("only worlds and regions have a level below, and only for their own terrains", () => {
  expect(deriveMapFromShape(world(), "missing")).toBeNull();
  expect(deriveMapFromShape({ ...world(), level: "city" }, "realm")).toBeNull();
  // A city takes its sea and coast bands from the defaults of its level, whereas a region inherits
  // them from the source.
  const city = deriveMapFromShape({ ...world(), level: "region" }, "realm");
  expect(city?.data).toMatchObject({ level: "city", coastBands: 0, sea: "#d9d2bd" });
});
