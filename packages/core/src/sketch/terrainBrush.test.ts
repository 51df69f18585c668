/*
 * Paints and cuts terrain with round brush strokes and checks the shapes that result. Each test
 * builds a small map, turns a line of points and a radius into polygons with brushStroke, and
 * hands these to paintTerrain with a mode and a kind. Areas are compared where the exact corners
 * don't matter, and identity where a terrain or the whole map must be left alone.
 */
import { expect, test } from "vitest";
import { bounds, type Point } from "./canvas";
import { ringArea } from "./geometry";
import type { ShapeKind } from "./mapKinds";
import { points } from "./points.fixture";
import { addShape } from "./sketchAdditions";
import { emptySketch, type SketchData } from "./sketchData";
import { brushStroke, isFullOfTerrain, paintTerrain } from "./terrainBrush";

const box = (x: number, y: number, width: number, height: number): Point[] => [
  [x, y],
  [x + width, y],
  [x + width, y + height],
  [x, y + height],
];

/**
 * The key serves as both name and id, so a test can tell which terrain kept its id and which
 * pieces merely took over the name. Smoothing is off to keep the edges straight between the
 * corners.
 */
function mapWith(shapes: Readonly<Record<string, Point[]>>, kind: ShapeKind = "land"): SketchData {
  return Object.entries(shapes).reduce(
    (data, [name, points]) => addShape(data, { kind, points, name, smooth: false }, name),
    emptySketch(),
  );
}

const namesOf = ({ shapes }: SketchData) => shapes.map(({ name }) => name);
const idsOf = ({ shapes }: SketchData) => shapes.map(({ id }) => id);
/**
 * Holes are subtracted, so a lake lowers the area of its terrain.
 */
const areaOf = ({ shapes }: SketchData) => {
  const areas = shapes.map(
    ({ points, holes }) => ringArea(points) - holes.reduce((sum, hole) => sum + ringArea(hole), 0),
  );
  return areas.reduce((sum, area) => sum + area, 0);
};

test.each([
  [10, 14],
  [30, 24],
  [100, 36],
])("a dab of radius %i has %i sides", (radius, sides) => {
  const [[ring = []] = []] = brushStroke([[500, 500]], radius);
  // The ring is closed by repeating its first point, hence one more point than sides.
  expect(ring).toHaveLength(sides + 1);
  expect(ring.at(-1)).toEqual(ring[0]);
});

test("a stroke is one band, cut at the edge of the map", () => {
  const [polygon, ...others] = brushStroke(points("-50,100 100,100 100,100.005 100,300"), 20);
  expect(others).toEqual([]);
  // The band reaches 20 beyond the line, to 120 on the right and 320 at the bottom, but on the
  // left it is cut at 0 instead of reaching -70.
  expect(bounds(polygon?.[0] ?? [])).toEqual({ left: 0, top: 80, right: 120, bottom: 320 });
  expect([brushStroke([], 20), brushStroke([[1, 1]], 0), brushStroke([[1, 1]], Number.NaN)]).toEqual([[], [], []]);
});

test("paint far from any terrain of its kind is a new one with the looks of its kind", () => {
  const data = mapWith({ lago: box(400, 400, 200, 200) }, "water");
  const painted = paintTerrain(data, brushStroke([[500, 500]], 30), "add", "land");
  // The dab lies wholly inside the lake, yet water is another kind and must stay the very same
  // object.
  expect(painted.shapes[0]).toBe(data.shapes[0]);
  expect(painted.shapes[1]).toMatchObject({ kind: "land", name: "", color: "#d3e0b8", texture: "parchment" });
});

test("a stroke joins the islands it meets, and leaves a neighbour alone that only lies in its box", () => {
  const data = mapWith({
    Norte: box(100, 100, 100, 100),
    Este: box(300, 100, 100, 100),
    Sur: points("100,300 400,220 400,300"),
  });
  // The stroke bridges Norte and Este, which merge under the id of Norte. It reaches down to about
  // 230, inside the box of Sur that starts at 220, but the slanted edge of Sur is near 244 at x
  // 310, so they don't touch.
  const painted = paintTerrain(data, brushStroke(points("190,150 310,150 310,225 190,150"), 5), "add", "land");
  expect(idsOf(painted)).toEqual(["Norte", "Sur"]);
  const beside = paintTerrain(data, brushStroke(points("150,150 150,235"), 5), "add", "land");
  expect(namesOf(beside)).toEqual(["Norte", "Este", "Sur"]);
  expect(beside.shapes[1]).toBe(data.shapes[1]);
  expect(beside.shapes[2]).toBe(data.shapes[2]);
});

test("an islet painted beside an island takes its looks, and the island stays as it is", () => {
  const data = mapWith({ Norte: points("100,100 300,100 100,300"), Sur: box(100, 500, 50, 50) });
  // The dab is inside the box of the triangle but beyond its slanted side. The new terrain is
  // placed directly after Norte, which pushes Sur to index 2.
  const painted = paintTerrain(data, brushStroke([[280, 280]], 15), "add", "land");
  expect(namesOf(painted)).toEqual(["Norte", "Norte", "Sur"]);
  expect(painted.shapes[0]).toBe(data.shapes[0]);
  expect(painted.shapes[2]).toBe(data.shapes[1]);
  expect(new Set(idsOf(painted)).size).toBe(3);
});

test("cutting opens lakes, splits islands and takes away islets", () => {
  const data = mapWith({ Norte: box(100, 100, 200, 100), Islote: box(600, 100, 20, 20) });
  const lake = paintTerrain(data, brushStroke([[200, 150]], 20), "subtract", "land");
  expect(lake.shapes[0]?.holes).toHaveLength(1);
  expect(lake.shapes[1]).toBe(data.shapes[1]);
  // This band is 50 wide and swallows the lake of radius 20, so neither half keeps a hole.
  const split = paintTerrain(lake, brushStroke(points("200,50 200,250"), 25), "subtract", "land");
  expect(namesOf(split)).toEqual(["Norte", "Norte", "Islote"]);
  expect(idsOf(split)[0]).toBe("Norte");
  // The band removes 50 by 100 from Norte, and the islet adds its 400: 15,400 in all. A precision
  // of -1 allows a difference of less than 5.
  expect(areaOf(split)).toBeCloseTo(200 * 100 - 50 * 100 + 400, -1);
  expect(namesOf(paintTerrain(data, brushStroke([[610, 110]], 40), "subtract", "land"))).toEqual(["Norte"]);
});

test("paint over a loop where an outline crosses itself fills it", () => {
  // The outline crosses itself at 200,200 and forms two loops of 10,000 each. They wind in
  // opposite directions and cancel out in the measured area, so filling both adds about 20,000.
  const data = mapWith({ Lazo: points("100,100 300,300 300,100 100,300") });
  const painted = paintTerrain(data, brushStroke([[270, 200]], 20), "add", "land");
  expect(painted.shapes.flatMap(({ holes }) => holes)).toEqual([]);
  expect(areaOf(painted)).toBeGreaterThanOrEqual(areaOf(data) + 19_900);
});

test("land drawn past the edge of the map keeps its ground under the brush", () => {
  // The outline runs out to x 200 along the bottom edge and back to 300. That spike encloses
  // nothing, which leaves a body of 200 by 300.
  const data = mapWith({ Sur: points("500,1300 200,1300 300,1300 300,1000 500,1000") });
  const painted = paintTerrain(data, brushStroke([[400, 1100]], 20), "add", "land");
  expect(areaOf(painted)).toBeCloseTo(200 * 300, -1);
});

test("a lake too many is not cut, for reading the map again would fill another one", () => {
  const dig = (data: SketchData, lake: number) =>
    paintTerrain(data, brushStroke([[100 + 40 * lake, 500]], 10), "subtract", "land");
  // The lakes are 40 apart and 20 wide, so they never merge, and 40 of them reach the limit
  // MAX_HOLES.
  const full = Array.from({ length: 40 }, (_, lake) => lake).reduce(dig, mapWith({ Norte: box(50, 400, 1900, 200) }));
  expect(full.shapes[0]?.holes).toHaveLength(40);
  // The reader stops after 40 holes, so a further one would vanish on loading. The cut is refused
  // as a whole instead.
  expect(dig(full, 41)).toBe(full);
  expect(isFullOfTerrain(full)).toBe(true);
});

test.each([
  ["an empty stroke", [], "add", "land"],
  ["a cut that meets no terrain", brushStroke([[190, 190]], 5), "subtract", "land"],
  ["a cut of another kind", brushStroke([[110, 110]], 20), "subtract", "region"],
  ["one terrain too many", brushStroke([[1000, 1000]], 20), "add", "region"],
  ["a cut that makes one terrain too many", brushStroke(points("90,130 190,130"), 5), "subtract", "land"],
] as const)("%s gives back the very same map", (_what, stroke, mode, kind) => {
  // The dab at 190,190 is within the box of this triangle but beyond its slanted side. The cut
  // along y 130 crosses it from edge to edge and would leave two pieces.
  const corner = points("100,100 200,100 100,200");
  // With 300 terrains the map is at its limit, so both a new terrain and a split have no room.
  const data = mapWith(Object.fromEntries(Array.from({ length: 300 }, (_, index) => [`${index}`, corner])));
  expect(paintTerrain(data, stroke, mode, kind)).toBe(data);
});
