import { EndType, inflatePathsD, JoinType } from "clipper2-ts";
import { type Point, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { distance, ringArea, simplifyPoints } from "../sketch/geometry";
import { intersection } from "../sketch/polygons";
import { contours, type Field, PLACES } from "./ground";
import { dryPlaces, type Mainland } from "./mainland";
import type { Rng } from "./seededRand";

/** Between two realms, and between a realm and the coast, a strip keeps both lines in sight. */
const GAP = 9;

/** Divides the land among realms of about the same size, with winding borders. */
export function divideLand(rng: Rng, mainland: Mainland, count: number): Point[][] {
  if (count === 0) return [];
  const land = dryPlaces(mainland);
  const seats = spreadSeats(
    Array.from({ length: count }, () => rng.pick(land)),
    land,
  );
  const [windX, windY] = [rng.range(0, 6), rng.range(0, 6)];
  const bent = PLACES.map(([x, y]): Point => [x + 45 * Math.sin(y / 75 + windX), y + 45 * Math.sin(x / 90 + windY)]);
  const distances = seats.map((seat) => bent.map((place) => distance(seat, place)));
  const inner = inset(mainland.outline, GAP).map((ring) => [ring]);
  return distances.flatMap((own, index) => {
    const [cell] = contours(lead(own, distances.toSpliced(index, 1)));
    const parts = cell ? intersection(inner, [[cell]]).map(([outline = []]) => outline.slice(1)) : [];
    const [realm] = parts.sort((a, b) => ringArea(b) - ringArea(a));
    return realm ? [simplifyPoints(realm, 2)] : [];
  });
}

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
    return others.reduce((least, other) => Math.min(least, other[place] ?? 0), 9999) - (own[place] ?? 0) - GAP;
  });
}

/** Each seat moves to the middle of the land nearest to it, a few times over. */
function spreadSeats(seats: readonly Point[], land: readonly Point[]): readonly Point[] {
  let spread = seats;
  for (let round = 0; round < 5; round++) {
    const near = spread.map((): Point[] => []);
    for (const place of land) {
      const distances = spread.map((seat) => distance(seat, place));
      near[distances.indexOf(Math.min(...distances))]?.push(place);
    }
    spread = spread.map((seat, index) => middleOf(near[index] ?? []) ?? seat);
  }
  return spread;
}

function middleOf(points: readonly Point[]): Point | null {
  if (points.length === 0) return null;
  const mean = (axis: 0 | 1) => points.reduce((sum, point) => sum + point[axis], 0) / points.length;
  return [mean(0), mean(1)];
}
