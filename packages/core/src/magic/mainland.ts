import { type Point, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { simplifyPoints } from "../sketch/geometry";
import { addWave, contours, type Field, PLACE_AREA, PLACES, placeAt, reachable } from "./ground";
import { distToRing } from "./outlines";
import type { Rng } from "./seededRand";

export interface Mainland {
  readonly outline: readonly Point[];
  /** Above 0 on land, and higher inland. */
  readonly heights: Field;
  /** The dry places of the net. */
  readonly land: readonly Point[];
}

const CENTER: Point = [SKETCH_W / 2, SKETCH_H / 2];

/**
 * One land of about the given area, with gulfs, capes and peninsulas:
 * hills that sink towards the edge of the map, flooded until only so much of them is dry.
 */
export function raiseMainland(rng: Rng, area: number): Mainland {
  let flooded = flood(hillsFrom(rng), area);
  // A last drop of water can part a land in two, so some hills can't give every area.
  for (let tries = 0; tries < 3 && flooded.missing > 0.08 * area; tries++) {
    const other = flood(hillsFrom(rng), area);
    if (other.missing < flooded.missing) flooded = other;
  }
  const { hills, level, dry } = flooded;
  const water = hills.map(() => 1);
  for (const place of dry) water[place] = 0;
  // Hollows without a way to the sea are dry too, and what lies apart from the mainland is not.
  const heights = hills.map((height) => Math.max(height - level, 0.05));
  for (const place of reachable(water, 0, 0)) heights[place] = Math.min((hills[place] ?? 0) - level, -0.05);
  const [outline = []] = contours(heights);
  const land = PLACES.filter((_, place) => (heights[place] ?? 0) > 0);
  return { outline: simplifyPoints(outline, 3), heights, land };
}

export function coastDistance(point: Point, { outline }: Mainland): number {
  return distToRing(point, outline);
}

/** A place at least so far from the coast, or the farthest of those tried. */
export function inland(rng: Rng, mainland: Mainland, least: number): Point {
  let best = { at: CENTER, away: -1 };
  for (let tries = 0; tries < 40 && best.away < least; tries++) {
    const [x, y] = rng.pick(mainland.land);
    const at: Point = [x + rng.range(-12, 12), y + rng.range(-12, 12)];
    const away = coastDistance(at, mainland);
    if (away > best.away) best = { at, away };
  }
  return best.at;
}

/** Halving finds the water level: the lower it is, the more land hangs together. */
function flood(hills: Field, area: number) {
  const summit = highestNearCenter(hills);
  const dryAt = (level: number) => {
    const dry = reachable(hills, summit, level);
    return { hills, level, dry, missing: Math.abs(dry.length * PLACE_AREA - area) };
  };
  let [low, high] = [-9, hills[summit] ?? 0];
  for (let step = 0; step < 12; step++) {
    const level = (low + high) / 2;
    if (dryAt(level).dry.length * PLACE_AREA > area) low = level;
    else high = level;
  }
  const [more, less] = [dryAt(low), dryAt(high)];
  return more.missing < less.missing ? more : less;
}

function hillsFrom(rng: Rng): Field {
  const hills = PLACES.map(([x, y]) => {
    const [east, south] = [(x - CENTER[0]) / CENTER[0], (y - CENTER[1]) / CENTER[1]];
    return -0.6 * (east ** 2 + south ** 2) - 2.4 * (east ** 4 + south ** 4) - 9 * (east ** 16 + south ** 16);
  });
  for (let index = 0; index < 32; index++) {
    const turns = 0.0038 * 1.1 ** index;
    const direction = rng.range(0, 2 * Math.PI);
    addWave(hills, {
      height: 0.55 / 1.085 ** index,
      eastward: Math.cos(direction) * turns,
      southward: Math.sin(direction) * turns,
      phase: rng.range(0, 2 * Math.PI),
    });
  }
  return hills;
}

function highestNearCenter(hills: Field): number {
  let summit = placeAt(CENTER);
  for (const [place, [x, y]] of PLACES.entries()) {
    const isNear = Math.abs(x - CENTER[0]) < 400 && Math.abs(y - CENTER[1]) < 250;
    if (isNear && (hills[place] ?? 0) > (hills[summit] ?? 0)) summit = place;
  }
  return summit;
}
