/*
 * Scatters plants over the ground around a house by drawing random points and keeping those clear
 * of the house, the entrance and earlier plants. Positions are in metres from the house's
 * north-west corner, so they are negative to its west and north.
 */
import { FURNITURE_SIZE, type FurnitureKind } from "../furniture/furniture";
import { type Point, SKETCH_H } from "../sketch/canvas";
import { distance } from "../sketch/geometry";
import type { FloorLayout } from "./floorLayout";
import { distanceToBox, type PlacedPiece } from "./furnisher";
import type { PlanFrame } from "./planFrame";
import type { Rng, Weighted } from "./seededRand";

// biome-ignore format: a table reads better in rows
const PLANTS: readonly Weighted<FurnitureKind>[] = [["tree", 5], ["bush", 3], ["flower_bed", 2], ["garden_bench", 1]];

/** Around the house, away from its walls and from the way to its door. */
export function plantGarden(rng: Rng, { width, depth }: FloorLayout, frame: PlanFrame, entrance: Point): PlacedPiece[] {
  const aroundX = (frame.widthMeters - width) / 2;
  const aroundY = (SKETCH_H / frame.unitsPerMeter - depth) / 2;
  const house = { x: 0, y: 0, width, depth };
  const plants: (PlacedPiece & { reach: number })[] = [];
  const count = rng.int(5, 11);
  // Ends a crowded garden with fewer plants: for 8 there are at most 48 tries.
  for (let tries = 0; tries < 6 * count && plants.length < count; tries++) {
    const at: Point = [
      rng.range(0.5 - aroundX, width + aroundX - 0.5),
      rng.range(0.5 - aroundY, depth + aroundY - 0.5),
    ];
    const kind = rng.weighted(PLANTS);
    // Half the longer side, so the distances hold at either angle.
    const reach = Math.max(...FURNITURE_SIZE[kind]) / 2;
    // The distance is 0 inside the house, which rules those points out too.
    const isClear =
      distanceToBox(at, house) > 0.7 + reach &&
      distance(at, entrance) > 2.5 + reach &&
      plants.every((plant) => distance(at, [plant.x, plant.y]) > reach + plant.reach + 0.3);
    if (isClear) plants.push({ kind, x: at[0], y: at[1], angle: rng.pick([0, 90]), scale: 1, reach });
  }
  return plants;
}
