/*
 * Generates cities across genres and sizes and checks the finished map data: what keeps clear of
 * what, where bridges and gates stand, and how many places there are. Smooth lines are sampled
 * into their drawn curve before distances to them are measured. One set of cities, built when the
 * module loads, serves the first and last tests.
 */
import { expect, test } from "vitest";
import { distance } from "../sketch/geometry";
import { samplePath } from "../sketch/pathText";
import { CITY_SIZES, generateCity } from "./city";
import { GENRES } from "./genre";
import { distToPolyline, pointInPolygon } from "./outlines";

const cities = GENRES.flatMap((genre) =>
  CITY_SIZES.flatMap((size) =>
    [true, false].map((river) => ({ genre, size, river, ...generateCity({ genre, size, river, seed: "3-1" }) })),
  ),
);

test("in every city houses keep off the streets, the river, the parks and the name", () => {
  for (const { data, name, river, genre, size } of cities) {
    const city = `${genre}, ${size}: ${name}`;
    const houses = data.marks.filter(({ kind }) => ["house", "shop", "farm", "stable"].includes(kind));
    expect(houses.length, city).toBeGreaterThan(10);
    const [title] = data.labels;
    // The label bears the bare name, while the city's own name may have "Ciudad de" before it.
    expect(name, city).toContain(title?.text);
    for (const { x, y } of houses) {
      expect(
        data.paths.every(({ points, smooth }) => distToPolyline([x, y], samplePath(points, false, smooth)) > 4),
        city,
      ).toBe(true);
      // A mark's y is its foot. At scale 0.7 the middle of the icon lies 29 * 0.7, about 20,
      // higher.
      expect(
        data.shapes.some(({ points }) => pointInPolygon([x, y - 20], points)),
        city,
      ).toBe(false);
      expect(y > 130 || Math.abs(x - 1000) > 300, city).toBe(true);
    }
    const water = data.paths.filter(({ kind }) => kind === "river");
    expect(water, city).toHaveLength(river ? 1 : 0);
    expect(
      data.marks.some(({ kind }) => kind === "bridge"),
      city,
    ).toBe(river);
  }
});

test("what a city is known for stands dry, and each street crosses the drawn river on a bridge", () => {
  const riverside = GENRES.flatMap((genre) =>
    CITY_SIZES.flatMap((size) =>
      [1, 2, 3, 4].map((variant) => ({ genre, size, river: true, seed: `8-${variant}` }) as const),
    ),
  );
  for (const options of riverside) {
    const city = Object.values(options).join(" ");
    const { paths, marks } = generateCity(options).data;
    const drawn = (kind: string) =>
      paths.filter((path) => path.kind === kind).map(({ points, smooth }) => samplePath(points, false, smooth));
    const [water = []] = drawn("river");
    // The middle of an icon lies above the point it stands on.
    const middles = marks.map(({ kind, x, y, scale, label }) => ({
      kind,
      label,
      scale,
      at: [x, y - 29 * scale] as const,
    }));
    const known = middles.filter(({ kind, label }) => label !== "" || ["fountain", "statue", "castle"].includes(kind));
    // An academy has just its castle. Elsewhere the monument and a labelled landmark must both
    // stand, so a landmark that found no spot fails here.
    expect(known.length, city).toBeGreaterThan(options.genre === "academy" ? 0 : 1);
    // The clearance grows with the icon: a castle at scale 2.2 needs more than 66.
    for (const { at, scale, kind } of known)
      expect(distToPolyline(at, water), `${city}: ${kind}`).toBeGreaterThan(30 * scale);

    const bridges = middles.filter(({ kind }) => kind === "bridge");
    const streets = [...drawn("road"), ...drawn("trail")];
    // The river is drawn 18 wide, so 9 from its middle line is its bank.
    const wet = streets.flat().filter((place) => distToPolyline(place, water) < 9);
    // Without bridges the minimum is Infinity, so a wet street fails here too.
    for (const place of wet) expect(Math.min(...bridges.map(({ at }) => distance(at, place))), city).toBeLessThan(55);
    for (const { at } of bridges) {
      expect(distToPolyline(at, water), city).toBeLessThan(3);
      expect(Math.min(...streets.map((street) => distToPolyline(at, street))), city).toBeLessThan(3);
    }
  }
});

test("each street leaves a walled town through a gate", () => {
  const { data } = generateCity({ genre: "fantasy", size: "large", river: false, seed: "1-1" });
  const wall = data.paths.find(({ kind }) => kind === "border");
  const leaving = data.paths.filter(({ kind, points: [first], points }) => kind === "road" && first !== points.at(-1));
  const spokes = leaving.filter(({ points }) => points.length === 7);
  expect(wall).toBeDefined();
  // Spokes reach 1.2 times the town's reach and the wall stands at 1.05, so each needs a gate. The
  // rings stay inside, at 0.7 or less.
  expect(data.marks.filter(({ kind }) => kind === "gate")).toHaveLength(spokes.length);
});

test("a city has as many places as fit, up to the most for its size", () => {
  // Repeats the limits in SIZES and has to change with them. Landmarks count as places too.
  const most = { small: 60, medium: 105, large: 165 };
  for (const { facts, size } of cities) expect(facts.places).toBeLessThanOrEqual(most[size]);
  // Guards against a limit that is kept only because too few buildings find room.
  expect(generateCity({ genre: "modern", size: "large", river: false, seed: "1-1" }).facts.places).toBe(165);
});
