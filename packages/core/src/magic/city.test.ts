import { expect, test } from "vitest";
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
    expect(name, city).toContain(title?.text);
    for (const { x, y } of houses) {
      expect(
        data.paths.every(({ points }) => distToPolyline([x, y], points) > 4),
        city,
      ).toBe(true);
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

test("each street leaves a walled town through a gate", () => {
  const { data } = generateCity({ genre: "fantasy", size: "large", river: false, seed: "1-1" });
  const wall = data.paths.find(({ kind }) => kind === "border");
  const leaving = data.paths.filter(({ kind, points: [first], points }) => kind === "road" && first !== points.at(-1));
  const spokes = leaving.filter(({ points }) => points.length === 7);
  expect(wall).toBeDefined();
  expect(data.marks.filter(({ kind }) => kind === "gate")).toHaveLength(spokes.length);
});

test("a city has as many places as fit, up to the most for its size", () => {
  const most = { small: 60, medium: 105, large: 165 };
  for (const { facts, size } of cities) expect(facts.places).toBeLessThanOrEqual(most[size]);
  expect(generateCity({ genre: "modern", size: "large", river: false, seed: "1-1" }).facts.places).toBe(165);
});
