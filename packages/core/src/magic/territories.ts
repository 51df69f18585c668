import { EndType, inflatePathsD, JoinType } from "clipper2-ts";
import { remembered } from "../record/remembered";
import { type Point, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { distance, ringArea, simplifyPoints } from "../sketch/geometry";
import { intersection } from "../sketch/polygons";
import { contours, easiestWays, type Field, PLACES, placeAt, RIPPLES } from "./ground";
import type { Mainland } from "./mainland";
import type { Rng } from "./seededRand";

/** A strip between a realm and the coast keeps both lines in sight. It may be narrower, so as not to part a headland. */
const GAPS = [9, 5, 2] as const;
/** As wide between two realms. */
const BORDER = 12;
/** Nobody misses a part of the land that is smaller. */
const SPECK = 1000;

/** Divides the land among realms of about the same size, with winding borders. */
export function divideLand(rng: Rng, mainland: Mainland, count: number): Point[][] {
  if (count === 0) return [];
  const { land } = mainland;
  const seats = spreadSeats(
    Array.from({ length: count }, () => rng.pick(land)),
    land,
  );
  // By land: a realm doesn't reach across a gulf.
  const hardness = mainland.heights.map((height, place) => (height > 0 ? 1 + (RIPPLES[place] ?? 0) / 2 : 12));
  const distances = seats.map((seat) => easiestWays(hardness, [placeAt(nearest(land, seat))]).effort);
  return distances.flatMap((own, index) => {
    // Some of them may lie in the sea.
    const outlines = contours(lead(own, distances.toSpliced(index, 1)));
    const cells = outlines.flatMap((outline) => inset(outline, BORDER / 2)).map((cell) => [cell]);
    let parts: Point[][] = [];
    for (const inner of insetsOf(mainland)) {
      parts = intersection(inner, cells).map(([outline = []]) => outline.slice(1));
      if (totalArea(parts) - ringArea(largest(parts)) < SPECK) break;
    }
    const realm = largest(parts);
    return realm.length > 0 ? [simplifyPoints(realm, 2)] : [];
  });
}

function largest(rings: readonly Point[][]): Point[] {
  return rings.reduce((best, ring) => (ringArea(ring) > ringArea(best) ? ring : best), []);
}

function totalArea(rings: readonly Point[][]): number {
  return rings.reduce((sum, ring) => sum + ringArea(ring), 0);
}

/** A land may be divided several times, until all names have room. */
const insetsOf = remembered(({ outline }: Mainland) => GAPS.map((gap) => inset(outline, gap).map((ring) => [ring])));

/** What is left of an area without a strip along its edge. It may fall apart. */
function inset(outline: readonly Point[], width: number): Point[][] {
  const path = outline.map(([x, y]) => ({ x, y }));
  const rest = inflatePathsD([path], -width, JoinType.Round, EndType.Polygon);
  return rest.map((ring) => ring.map(({ x, y }): Point => [x, y]));
}

/** How much nearer each place is to its own seat than to any other. */
function lead(own: Field, others: readonly Field[]): Field {
  return PLACES.map(([x, y], place) => {
    if (x === 0 || y === 0 || x === SKETCH_W || y === SKETCH_H) return -1;
    return others.reduce((least, other) => Math.min(least, other[place] ?? 0), 9999) - (own[place] ?? 0);
  });
}

/** Each seat moves to the middle of the land nearest to it, a few times over. */
function spreadSeats(seats: readonly Point[], land: readonly Point[]): readonly Point[] {
  let spread = seats;
  for (let round = 0; round < 5; round++) {
    const near = spread.map((): Point[] => []);
    for (const place of land) {
      near[spread.indexOf(nearest(spread, place))]?.push(place);
    }
    spread = spread.map((seat, index) => middleOf(near[index] ?? []) ?? seat);
  }
  return spread;
}

function nearest(points: readonly Point[], to: Point): Point {
  return points.reduce((best, point) => (distance(point, to) < distance(best, to) ? point : best), points[0] ?? to);
}

function middleOf(points: readonly Point[]): Point | null {
  if (points.length === 0) return null;
  const mean = (axis: 0 | 1) => points.reduce((sum, point) => sum + point[axis], 0) / points.length;
  return [mean(0), mean(1)];
}
