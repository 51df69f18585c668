/*
 * Runs the editing functions on one shared map and checks both the changed fields and what must
 * stay identical. The map is built once and used by the tests in turn, which works because each
 * edit returns a new map. Results are compared with toBe where the same object must come back, and
 * with toEqual or toMatchObject where values matter.
 */
import { expect, test } from "vitest";
import { fitImageBox } from "./mapImages";
import { points } from "./points.fixture";
import { addImage, addLabel, addMark, addPath, addShape } from "./sketchAdditions";
import {
  type LabelPatch,
  removeItem,
  reorderShape,
  reversePath,
  setMapOptions,
  setSea,
  sketchCount,
  updateImage,
  updateLabel,
  updateMark,
  updatePath,
  updateShape,
} from "./sketchChanges";
import { emptySketch, type SketchData } from "./sketchData";
import { insertPoint, moveItem, movePoint, removePoint } from "./sketchMoves";

const square = points("10,10 110,10 110,110 10,110");
const hole = points("20,20 60,20 60,60");

const island = { type: "shape", id: "island" } as const;
const river = { type: "path", id: "river" } as const;
const town = { type: "mark", id: "town" } as const;
const text = { type: "label", id: "text" } as const;
const stamp = { type: "image", id: "stamp" } as const;

/**
 * The order matters: island is added before lake, so it is the lowest terrain. Text and stamp
 * start at x 1990, ten units from the right edge, so that a move of 50 has to stop at 2000.
 */
const map = [
  (data: SketchData) => addShape(data, { kind: "land", points: square, holes: [hole], color: "#aabbcc" }, island.id),
  (data: SketchData) => addShape(data, { kind: "water", points: square }, "lake"),
  (data: SketchData) => addPath(data, { kind: "river", points: points("5,5 50,50") }, river.id),
  (data: SketchData) => addMark(data, { kind: "town", x: 10, y: 10, nodeId: "ficha" }, town.id),
  (data: SketchData) => addLabel(data, { x: 1990, y: 100, text: "Mar  Gris" }, text.id),
  (data: SketchData) => addImage(data, { assetId: "asset", x: 1990, y: 5 }, stamp.id),
].reduce((data, add) => add(data), emptySketch());

const nowhere = { type: "shape", id: "nowhere" } as const;
/**
 * The 298 added terrains and the two of the map make exactly 300, the limit MAX_SHAPES.
 */
const full = Array.from({ length: 298 }).reduce<SketchData>(
  (data) => addShape(data, { kind: "land", points: square }),
  map,
);

// Each row is an edit that has no effect, and toBe demands the same object, not an equal copy. The
// square has the indexes 0 to 3, so 4 is one past its end, and the river has two points, the
// fewest a path may keep.
test.each<[string, SketchData, (data: SketchData) => SketchData]>([
  ["a terrain of two points", map, (data) => addShape(data, { kind: "land", points: square.slice(2) })],
  ["one terrain too many", full, (data) => addShape(data, { kind: "land", points: square })],
  ["an image of nothing", map, (data) => addImage(data, { assetId: "", x: 1, y: 1 })],
  ["a patch for an unknown id", map, (data) => updateShape(data, "nowhere", { name: "Norte" })],
  ["the options a map has", map, (data) => setMapOptions(data, { coastBands: 4, scales: { text: 1 } })],
  ["the lowest terrain sent to the back", map, (data) => reorderShape(data, island.id, "back")],
  ["reordering an unknown id", map, (data) => reorderShape(data, "nowhere", "front")],
  ["moving an unknown id", map, (data) => moveItem(data, nowhere, 1, 1)],
  ["removing an unknown id", map, (data) => removeItem(data, nowhere)],
  ["a colour that is none", map, (data) => setSea(data, "azul")],
  ["a point that isn't there", map, (data) => movePoint(data, island, 4, 1, 1)],
  ["a point before the first", map, (data) => insertPoint(data, island, -1, 1, 1)],
  ["a point of a place", map, (data) => removePoint(data, town, 0)],
  ["the last but one point of a line", map, (data) => removePoint(data, river, 0)],
])("%s gives back the very same map", (_what, data, change) => expect(change(data)).toBe(data));

test("a patch changes what it names and what it breaks, and nothing else", () => {
  const shape = { name: " Isla \n Gris ", color: "red", texture: "rock", points: [] } as const;
  const patched = updateShape(map, island.id, shape);
  // The colour "red" is not accepted and the points of the patch are ignored, so both keep their
  // former values instead of falling back to a default.
  expect(patched.shapes[0]).toEqual({ ...map.shapes[0], name: "Isla Gris", texture: "rock" });
  expect(patched.shapes[1]).toBe(map.shapes[1]);
  // The width stops at 40. The taper stays true although a new road would have none, because the
  // kind only decides it when no boolean is stored.
  expect(updatePath(map, river.id, { kind: "road", width: 99 }).paths[0]).toMatchObject({ width: 40, taper: true });
  const moved = { color: "red", label: "Puerto", x: 500 };
  expect(updateMark(map, town.id, moved).marks[0]).toEqual({ ...map.marks[0], label: "Puerto" });
  // Null takes the link away, and the key itself must be gone rather than hold undefined.
  expect(updateMark(map, town.id, { nodeId: null, mapId: "m" }).marks[0]).not.toHaveProperty("nodeId");
  // The angle 359.6 rounds to 360, which is stored as 0.
  expect(updateImage(map, stamp.id, { assetId: "", angle: 359.6 }).images[0]).toMatchObject({
    assetId: "asset",
    angle: 0,
  });
  // A new size brings its own font size, 34 for "s", unless the patch names one. A patch of the
  // text alone keeps the 54 of "m".
  const patches: LabelPatch[] = [{ size: "s" }, { size: "s", fontSize: 70 }, { text: "Mar" }];
  const fontSizes = patches.map((patch) => updateLabel(map, text.id, patch).labels[0]?.fontSize);
  expect(fontSizes).toEqual([34, 70, 54]);
});

test("an option that doesn't fit stays as it was", () => {
  // A number beyond the limit is clamped, 7 to 6, but NaN leaves the former strength. Scales are
  // merged, so naming marks keeps text and lines.
  const options = { coastBands: 7, seaTextureStrength: Number.NaN, font: "Lora", scales: { marks: 2 } };
  const changed = setMapOptions(map, options);
  expect(changed).toEqual({ ...map, coastBands: 6, font: "Lora", scales: { marks: 2, text: 1, lines: 1 } });
});

test("things stop at the edge, and a terrain keeps its form with its holes", () => {
  // The island's left edge is at 10, so -50 shrinks to -10, and the 0.04 is lost in rounding. The
  // hole's first point goes from 20 to 10 by that same step.
  const [shape] = moveItem(map, island, -50, 0.04).shapes;
  expect(shape?.points[2]).toEqual([100, 110]);
  expect(shape?.holes[0]?.[0]).toEqual([10, 20]);
  expect(moveItem(map, river, -50, 0).paths[0]?.points).toEqual(points("0,5 45,50"));
  expect(moveItem(map, town, -50, 20).marks[0]).toMatchObject({ x: 0, y: 30 });
  expect(moveItem(map, text, 50, 20).labels[0]).toMatchObject({ x: 2000, y: 120 });
  expect(moveItem(map, stamp, 50, -1).images[0]).toMatchObject({ x: 2000, y: 4 });
});

test("points and order", () => {
  // Index 3 is the last corner, so the new point lands on the closing side, with its x of -5 moved
  // to 0.
  expect(insertPoint(map, island, 3, -5, 60).shapes[0]?.points).toEqual([...square, [0, 60]]);
  expect(removePoint(map, island, 0).shapes[0]?.points).toEqual(square.slice(1));
  expect(reversePath(map, river.id).paths[0]?.points).toEqual(points("50,50 5,5"));
  expect(reorderShape(map, island.id, "front").shapes.map(({ id }) => id)).toEqual(["lake", "island"]);
  // The map holds six things, and each removal starts again from that map, so five are left every
  // time.
  expect([island, river, town, text, stamp].map((ref) => sketchCount(removeItem(map, ref)))).toEqual([5, 5, 5, 5, 5]);
});

test("an image gets the proportions of its picture, within the limits", () => {
  // The second argument is width divided by height: 260 at 2 gives a height of 130. A ratio of 0
  // gives a square, 3000 at 0.5 would be 6000 high but stops at 4000, and a width of 2 is raised
  // to 4.
  expect(
    [fitImageBox(260, 2), fitImageBox(260, 0), fitImageBox(3000, 0.5), fitImageBox(2, 1)].map(Object.values),
  ).toEqual(points("260,130 260,260 3000,4000 4,4"));
});
