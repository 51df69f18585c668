/*
 * Pins the seeded chance down to exact hash values, then checks that a seed repeats its draws and
 * that outcomes come up about as often as they should.
 */
import { expect, test } from "vitest";
import { hash, seededRand } from "./seededRand";

test.each([
  ["abc", 1792905582],
  ["city|fantasy|medium|true|7-0", 3408996840],
  ["city|fantasy|medium|false|7-0", 1990386043],
])("the seed %s is the same number everywhere", (seed, number) => {
  expect(hash(seed)).toBe(number);
});

test("a seed always tells the same story, and every choice has its fair share", () => {
  // Each call builds its own generator, since the state moves on with every draw.
  const story = () => {
    const rng = seededRand("482-3");
    return Array.from({ length: 6000 }, () => [
      rng.int(1, 3),
      rng.weighted([
        ["rare", 1],
        ["common", 3],
      ]),
      rng.shuffle("abc".split("")).join(""),
      rng.chance(0.25),
    ]);
  };
  const draws = story();
  expect(story()).toEqual(draws);

  const shares = new Map<unknown, number>();
  // All four results of a draw share one map; 1 and true stay separate keys there.
  for (const draw of draws.flat()) shares.set(draw, (shares.get(draw) ?? 0) + 1 / draws.length);
  for (const [outcome, share] of [
    [1, 1 / 3],
    [3, 1 / 3],
    ["rare", 1 / 4],
    ["abc", 1 / 6],
    ["cba", 1 / 6],
    [true, 1 / 4],
  ] as const) {
    // One digit means less than 0.05 off.
    expect(shares.get(outcome), String(outcome)).toBeCloseTo(share, 1);
  }
});
