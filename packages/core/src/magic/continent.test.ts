/*
 * Checks generateContinent on a shared set of generated worlds, most tests looping over that set
 * rather than building their own. The worlds are built once, when the module loads, and the tests
 * only read them. Geometry is checked with the same ring and polyline helpers that the generator's
 * neighbours use, and the seed is given as the message of many assertions, so that a failing map
 * can be drawn again. Determinism, crowded land and maps without icons are tested with calls of
 * their own.
 */
import { expect, test } from "vitest";
import { bounds, type Point, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { centroid, ringArea } from "../sketch/geometry";
import { samplePath } from "../sketch/pathText";
import type { SketchShape } from "../sketch/sketchItems";
import { type ContinentOptions, generateContinent } from "./continent";
import { GENRES } from "./genre";
import { PLACES } from "./ground";
import { distToPolyline, distToRing, pointInPolygon } from "./outlines";

const options = { genre: "fantasy", landPct: 45, islands: 3, regions: 3, icons: true, seed: "7-0" } as const;

/**
 * The divisors differ, so the options vary against each other: land runs from 15 to 61 percent,
 * islands through 0 to 12 and regions through 0 to 6. All of these lie within the limits, so no
 * wish is clamped.
 */
const worlds = Array.from({ length: 24 }, (_, index) => {
  const genre = GENRES[index % GENRES.length] ?? "fantasy";
  const wished: ContinentOptions = {
    ...options,
    genre,
    landPct: 15 + index * 2,
    islands: index % 13,
    seed: `9-${index}`,
  };
  return { wished, ...generateContinent({ ...wished, regions: index % 7 }) };
});

const isIn = (shapes: readonly SketchShape[], x: number, y: number) =>
  shapes.some(({ points }) => pointInPolygon([x, y], points));

test("a seed always draws the same continent, ids included, and limits hold before it is read", () => {
  expect(generateContinent(options)).toEqual(generateContinent(options));
  // Both wishes become 65 before the random stream is seeded. Were the raw number part of the
  // seed, the two maps would differ.
  expect(generateContinent({ ...options, landPct: 80 })).toEqual(generateContinent({ ...options, landPct: 65 }));
  expect(generateContinent({ ...options, seed: "7-1" }).data).not.toEqual(generateContinent(options).data);
});

test("every continent can exist: islands lie apart, and everything stands on dry land", () => {
  for (const { data, wished } of worlds) {
    const [lands, lakes] = [
      data.shapes.filter(({ kind }) => kind === "land"),
      data.shapes.filter(({ kind }) => kind === "water"),
    ];
    for (const [index, isle] of lands.entries()) {
      for (const other of lands.slice(index + 1)) {
        // One point is enough to tell nesting once the outlines are known to lie apart. The
        // distance check alone would pass an island that lies wholly within another land.
        const [first = [0, 0]] = isle.points;
        expect(
          isle.points.every((point) => distToRing(point, other.points) > 10),
          wished.seed,
        ).toBe(true);
        expect(pointInPolygon(first, other.points), wished.seed).toBe(false);
      }
    }
    for (const { x, y, kind } of data.marks) {
      expect(isIn(lands, x, y) && !isIn(lakes, x, y), `${wished.seed}: ${kind} at ${x}, ${y}`).toBe(true);
    }
    for (const { points } of lands) {
      const { left, top, right, bottom } = bounds(points);
      expect(Math.min(left, top, SKETCH_W - right, SKETCH_H - bottom), wished.seed).toBeGreaterThan(20);
    }
    // Smoothing bends a line away from its given points, so bridges and lakes are checked against
    // the line as it is sampled for drawing.
    const lines = data.paths.map(({ kind, points, smooth }) => ({ kind, drawn: samplePath(points, false, smooth) }));
    for (const { x, y } of data.marks.filter(({ kind }) => kind === "bridge")) {
      const rivers = lines.filter(({ kind }) => kind === "river");
      // Without any river the minimum is Infinity, so a bridge on a riverless map fails too.
      expect(Math.min(...rivers.map(({ drawn }) => distToPolyline([x, y - 27], drawn))), wished.seed).toBeLessThan(5);
    }
    for (const { drawn } of lines.filter(({ kind }) => kind !== "river")) {
      const isRoundLakes = drawn.every(([x, y]) => !isIn(lakes, x, y));
      expect(isRoundLakes, wished.seed).toBe(true);
    }
    for (const { kind, points } of data.paths) {
      // The last point is exempt, so a path may end off the land, but it may not leave it earlier.
      const isDry = points.slice(0, -1).every(([x, y]) => isIn(lands, x, y));
      expect(isDry, `${wished.seed}: ${kind}`).toBe(true);
    }
    // Empty names and labels may repeat and are dropped before counting.
    const names = [...data.shapes.map(({ name }) => name), ...data.marks.map(({ label }) => label)].filter(Boolean);
    expect(new Set(names).size, wished.seed).toBe(names.length);
  }
});

test("a continent is what its caption says", () => {
  for (const { data, facts, wished } of worlds) {
    // The fact is measured from the finished outlines, so it may stray from the wish, here by less
    // than 9 percentage points.
    expect(Math.abs(facts.landPct - wished.landPct), wished.seed).toBeLessThan(9);
    expect(facts.islands, wished.seed).toBe(wished.islands);
    expect(
      data.shapes.filter(({ kind }) => kind === "region"),
      wished.seed,
    ).toHaveLength(facts.regions);
    expect(
      data.marks.filter(({ label }) => label !== ""),
      wished.seed,
    ).toHaveLength(facts.places);
    expect(
      data.paths.filter(({ kind }) => kind === "river"),
      wished.seed,
    ).toHaveLength(facts.rivers);
    expect(facts.places, wished.seed).toBeGreaterThan(3);
  }
});

test("realms share out all the land, headlands too", () => {
  for (const { data, wished } of worlds) {
    // The generator adds the mainland before any other shape, and this test relies on that order.
    const [mainland] = data.shapes;
    const realms = data.shapes.filter(({ kind }) => kind === "region");
    const area = (shapes: readonly SketchShape[]) => shapes.reduce((sum, { points }) => sum + ringArea(points), 0);
    if (!mainland || realms.length === 0) continue;
    expect(area(realms) / area([mainland]), wished.seed).toBeGreaterThan(0.85);
    // A strip of up to 20 units along a realm's outline is forgiven; only places deeper in
    // unclaimed land count as left out.
    const isLeftOut = ([x, y]: Point) =>
      isIn([mainland], x, y) && !isIn(realms, x, y) && realms.every(({ points }) => distToRing([x, y], points) > 20);
    expect(PLACES.filter(isLeftOut), wished.seed).toEqual([]);
  }
});

test("realms bear their names on dry ground of their own", () => {
  for (const { data, wished } of worlds) {
    const lakes = data.shapes.filter(({ kind }) => kind === "water");
    const realms = data.shapes.filter(({ kind }) => kind === "region");
    for (const realm of realms.length > 1 ? realms : []) {
      // The generator centres the name on this same point.
      const middle = centroid(realm.points);
      expect([isIn([realm], ...middle), isIn(lakes, ...middle)], wished.seed).toEqual([true, false]);
    }
  }
});

test("a small land full of realms still has its capital", () => {
  // The least land and the most realms leave little free ground. With 15 percent land the
  // generator asks for 5 places, and at least 2 must find room.
  for (let variant = 0; variant < 20; variant++) {
    const crowded: ContinentOptions = {
      ...options,
      genre: "modern",
      landPct: 15,
      regions: 6,
      islands: 9,
      seed: `1-${variant}`,
    };
    expect(generateContinent(crowded).facts.places, crowded.seed).toBeGreaterThan(1);
  }
});

test("without icons only the shape is drawn", () => {
  const { data, facts } = generateContinent({ ...options, icons: false });
  expect(data.marks).toEqual([]);
  // Rivers belong to the shape and stay; roads and trails need places, and there are none.
  expect(data.paths.every(({ kind }) => kind === "river")).toBe(true);
  expect(facts.places).toBe(0);
});
