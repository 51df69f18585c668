/*
 * Feeds stored values, many of them broken, to normalizeSketchData and checks what survives, then
 * checks the defaults of new maps and of levels. Most tables use toMatchObject, so a row lists
 * just the fields it is about and the rest may hold other values. The later tests chain the add
 * functions with the reader, because whatever those write has to survive a trip through a file.
 */
import { expect, test } from "vitest";
import { levelForMark } from "./mapKinds";
import { points } from "./points.fixture";
import { addMark, addShape } from "./sketchAdditions";
import { applyLevelDefaults, emptySketch, newSketchForLevel, normalizeSketchData } from "./sketchData";

const triangle = points("0,0 100,0 0,100");

test.each([undefined, null, [], "mapa", { shapes: 3, plan: [] }])("%j is read as an empty map", (raw) => {
  const read = normalizeSketchData(raw);
  // The strength is overridden because emptySketch starts a new map at 0.1, while a stored map
  // that has no value reads as 0.5.
  expect(read).toEqual({ ...emptySketch(), seaTextureStrength: 0.5 });
  expect(read).toMatchObject({
    ...{ level: "world", widthMeters: 4_000_000, sea: "#a9cbdd", seaTexture: "waves", seaTextureStrength: 0.5 },
    ...{ coastBands: 4, scales: { marks: 1, text: 1, lines: 1 }, plan: { floors: [{ id: "planta-1" }] } },
  });
});

// A number out of range is moved to the nearest limit, so a width of 0 becomes 1 and a scale of 9
// becomes 3. A value of the wrong type takes the default instead: the text "500" gives the 3000 of
// a city, not 500.
test.each([
  ["a building without a width", { level: "building" }, { widthMeters: 30 }],
  ["a width out of range", { widthMeters: 0 }, { widthMeters: 1 }],
  ["a width that is a text", { level: "city", widthMeters: "500" }, { widthMeters: 3000 }],
  ["half a coast band", { coastBands: 2.5 }, { coastBands: 3 }],
  ["scales without limits", { scales: { marks: 9, text: "2" } }, { scales: { marks: 3, text: 1, lines: 1 } }],
  ["a font that would leave its style", { font: 'Lora"; } <b>  Bold' }, { font: "Lora b Bold" }],
])("%s is repaired", (_what, raw, read) => expect(normalizeSketchData(raw)).toMatchObject(read));

// Only a literal false turns smooth off, so 0 leaves it on. The first hole has two points and is
// dropped, since a hole needs three. An image angle of -90.4 wraps round to 269.6 and is rounded
// to 270, whereas a label angle of 500 stops at 180.
test.each([
  ["shapes", { points: triangle, kind: "water", smooth: 0 }, { texture: "waves", border: 2, smooth: true }],
  ["shapes", { points: triangle, color: "#ABCDEF", rough: 7 }, { color: "#abcdef", kind: "land", rough: 1 }],
  [
    "shapes",
    { points: triangle, color: "#abc", holes: [triangle.slice(1), triangle] },
    { color: "#d3e0b8", holes: [triangle] },
  ],
  ["paths", { points: triangle, kind: "road", taper: "yes" }, { width: 3.5, taper: false }],
  [
    "marks",
    { x: -5, y: 1400.04, color: "#abc", mapId: "m".repeat(100) },
    { x: 0, y: 1300, color: "", mapId: "m".repeat(80) },
  ],
  ["marks", { x: 10.05, y: 1, angle: -0.001, kind: "dragon" }, { x: 10.1, angle: 0, kind: "town" }],
  ["labels", { x: 0, y: 0, angle: -179.5, size: "xl" }, { angle: -179, size: "m", fontSize: 54 }],
  ["labels", { x: 0, y: 0, angle: 500, size: "l", fontSize: 20 }, { angle: 180, fontSize: 20 }],
  ["images", { x: 1, y: 1, assetId: "a", angle: -90.4, width: 2 }, { angle: 270, width: 4, height: 240, opacity: 1 }],
] as const)("of %s, %j is kept with %j", (list, item, read) => {
  expect(normalizeSketchData({ [list]: [{ id: "a", ...item }] })[list]).toMatchObject([{ id: "a", ...read }]);
});

test("a broken or surplus thing is left out and leaves its id to a later one", () => {
  // One shape more than MAX_SHAPES, so s300 is cut off and its id stays free for the mark below.
  const shapes = Array.from({ length: 301 }, (_, index) => ({ id: `s${index}`, points: triangle }));
  // The first entry keeps just two valid points, the second has no id and the third is no object.
  // None of them claims an id, which is why a path can still be called "a".
  const broken = [{ id: "a", points: [...triangle.slice(1), ["1", 2], [Number.NaN, 3]] }, { points: triangle }, "s"];
  const read = normalizeSketchData({
    shapes: [...broken, ...shapes],
    paths: [
      { id: "a", points: triangle },
      { id: "s0", points: triangle },
    ],
    marks: [
      { id: "m", x: "1", y: 1 },
      { id: "s300", x: 1, y: 1 },
    ],
    labels: [
      { id: "a", x: 1, y: 1 },
      { id: "m", x: 1, y: 1 },
    ],
    images: [
      { id: "a", assetId: "i".repeat(81), x: 1, y: 1 },
      { id: "a", assetId: "i", x: 1, y: 1 },
    ],
  });
  expect(read.shapes.map(({ id }) => id)).toEqual(shapes.slice(0, 300).map(({ id }) => id));
  // Shapes, paths, marks and labels share one set of ids, so the path "s0" and the label "a" are
  // dropped as repeats. Images are read without that set, and their "a" may stand beside the
  // path's.
  expect([read.paths, read.marks, read.labels, read.images].flat().map(({ id }) => id)).toEqual([
    "a",
    "s300",
    "m",
    "a",
  ]);
});

test("what was read once is read again unchanged, in the order of the file", () => {
  const data = newSketchForLevel("city");
  const lake = addShape(data, { kind: "water", points: points("0,0 9,0.04 9,9") });
  const drawn = addMark(lake, { kind: "port", x: 3, y: 4 });
  // Comparing the JSON text also compares the order of the keys, which toEqual would ignore.
  expect(JSON.stringify(normalizeSketchData(JSON.parse(JSON.stringify(drawn))))).toBe(JSON.stringify(drawn));
});

test("a new map wears its textures lightly, and a stored one without a strength as it always did", () => {
  const drawn = addShape(emptySketch(), { kind: "land", points: triangle });
  expect([drawn.seaTextureStrength, drawn.shapes[0]?.textureStrength]).toEqual([0.1, 0.15]);
  const stored = normalizeSketchData({ shapes: [{ id: "a", points: triangle }] });
  expect([stored.seaTextureStrength, stored.shapes[0]?.textureStrength]).toEqual([0.5, 0.5]);
});

test("a level brings its ground along only while there is no terrain", () => {
  const city = { level: "city", widthMeters: 3000, sea: "#d9d2bd", seaTexture: "none", coastBands: 0 };
  // A mark doesn't count as terrain, so the city still replaces the sea, its texture and the coast
  // bands.
  expect(applyLevelDefaults(addMark(emptySketch(), { kind: "town", x: 1, y: 1 }), "city")).toMatchObject(city);
  const drawn = addShape(emptySketch(), { kind: "land", points: triangle });
  expect(applyLevelDefaults(drawn, "city")).toEqual({ ...drawn, level: "city", widthMeters: 3000 });
  expect((["port", "pine", "cave"] as const).map(levelForMark)).toEqual(["city", "region", "building"]);
});
