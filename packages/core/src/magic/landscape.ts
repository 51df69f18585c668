import { bounds, type Point, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { distance } from "../sketch/geometry";
import type { MarkKind } from "../sketch/mapKinds";
import { type FreeSpace, iconBox } from "./freeSpace";
import { coastDistance, inland, type Mainland } from "./mainland";
import { blob, distToRing, pointInPolygon } from "./outlines";
import type { Rng, Weighted } from "./seededRand";

// What nature puts on a continent and around it.

type Points = readonly Point[];

export interface Tree {
  readonly kind: MarkKind;
  readonly at: Point;
  readonly scale: number;
}

// biome-ignore format: a table reads better in rows
export const MOUNTAIN_KINDS: readonly Weighted<MarkKind>[] = [["mountain", 4], ["peak", 3], ["hills", 2], ["range", 1]];
// biome-ignore format: a table reads better in rows
const TREE_KINDS: readonly Weighted<MarkKind>[] = [["pine", 3], ["fir", 2], ["oak", 3]];

/** Near the coast, but with water all around. The longer the search for room, the smaller the island. */
export function scatterIslands(rng: Rng, mainland: Points, count: number, area: number): Points[] {
  const isles: Points[] = [];
  const size = Math.sqrt(area / Math.max(1, count) / Math.PI);
  for (let tries = 0; tries < 400 && isles.length < count; tries++) {
    const radius = Math.max(16, size * rng.range(0.6, 1.4) * (1 - tries / 400));
    const at: Point = [rng.range(60, SKETCH_W - 60), rng.range(60, SKETCH_H - 60)];
    const away = distToRing(at, mainland);
    if (away < radius + 25 || away > 300 || pointInPolygon(at, mainland)) continue;
    const isle = blob(rng, at, [1.2 * radius, radius], { rough: 0.5, count: 18, margin: 0 });
    const neighbours = [mainland, ...isles];
    const { left, top, right, bottom } = bounds(isle);
    const isWhole = left > 30 && top > 30 && right < SKETCH_W - 30 && bottom < SKETCH_H - 30;
    if (isWhole && isle.every((point) => neighbours.every((other) => distToRing(point, other) > 25))) isles.push(isle);
  }
  return isles;
}

export function digLakes(rng: Rng, mainland: Mainland, space: FreeSpace): Points[] {
  const lakes: Points[] = [];
  for (let left = rng.int(0, 2); left > 0; left--) {
    const at = inland(rng, mainland, 130);
    const size: Point = [rng.range(38, 62), rng.range(24, 40)];
    const isFree = coastDistance(at, mainland) > 90 && lakes.every((lake) => distToRing(at, lake) > 200);
    const lake = isFree ? blob(rng, at, size, { rough: 0.45, count: 20 }) : [];
    if (isFree && space.isFree(bounds(lake))) lakes.push(lake);
  }
  return lakes;
}

/** A range that bends through the land, drawn from north to south so that the nearer peaks stand in front. */
export function raiseMountains(rng: Rng, mainland: Mainland, space: FreeSpace): Point[] {
  const peaks: Point[] = [];
  for (let range = rng.int(1, 2); range > 0; range--) {
    const [x, y] = inland(rng, mainland, 130);
    const direction = rng.range(0, Math.PI);
    const length = rng.range(160, 330);
    const bend = rng.range(-70, 70);
    const count = Math.round(length / 24);
    for (let index = 0; index < count; index++) {
      const along = (index / (count - 1) - 0.5) * 2;
      const aside = Math.sin(2.2 * along) * bend;
      const at: Point = [
        x + Math.cos(direction) * length * along - Math.sin(direction) * aside + rng.range(-26, 26),
        y + Math.sin(direction) * length * along + Math.cos(direction) * aside + rng.range(-26, 26),
      ];
      const isOnLand = pointInPolygon(at, mainland.outline) && coastDistance(at, mainland) > 45;
      if (isOnLand && space.isFree(iconBox(at)) && peaks.every((peak) => distance(peak, at) > 34)) peaks.push(at);
    }
  }
  for (const peak of peaks) space.cover(iconBox(peak));
  return peaks.sort((a, b) => a[1] - b[1]);
}

/** Woods in which the trees stand close, each row a little aside from the one behind it. */
export function plantForests(rng: Rng, mainland: Mainland, space: FreeSpace): Tree[] {
  const trees: Tree[] = [];
  for (let forest = rng.int(3, 5); forest > 0; forest--) {
    const [x, y] = inland(rng, mainland, 60);
    const kind = rng.weighted(TREE_KINDS);
    const scale = rng.range(0.5, 0.6);
    const apart = kind === "oak" ? 34 : 25;
    const [wide, deep] = [rng.range(55, 100), rng.range(32, 55)];
    const wood: Tree[] = [];
    for (let row = -3; row <= 3; row++) {
      for (let column = -4; column <= 4; column++) {
        const [aside, down] = [
          apart * (column + (row % 2) / 2) + rng.range(-5, 5),
          0.68 * apart * row + rng.range(-3, 3),
        ];
        const at: Point = [x + aside, y + down];
        const isIn = Math.hypot(aside / wide, down / deep) < 1 && pointInPolygon(at, mainland.outline);
        if (isIn && coastDistance(at, mainland) > 25 && space.isFree(iconBox(at, scale)))
          wood.push({ kind, at, scale });
      }
    }
    // A few trees that were left between other things make no wood.
    if (wood.length < 5) continue;
    for (const { at } of wood) space.cover(iconBox(at, scale));
    trees.push(...wood);
  }
  return trees.sort((a, b) => a.at[1] - b.at[1]);
}
