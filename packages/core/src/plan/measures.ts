/*
 * Converts between the canvas, which is SKETCH_W units wide, and the metres it stands for, and
 * snaps points to a grid. Lengths scale with widthMeters and areas with its square.
 */
import { FURNITURE_COLOR, FURNITURE_SIZE } from "../furniture/furniture";
import { type Point, round, SKETCH_W } from "../sketch/canvas";
import { lengthOf, ringArea } from "../sketch/geometry";
import type { FurnitureItem } from "./planItems";

// From canvas units to metres and back. `widthMeters` is what the whole canvas measures.

export function unitsPerMeter(widthMeters: number): number {
  // Without a positive width a unit counts as a metre, which avoids a division by zero.
  return widthMeters > 0 ? SKETCH_W / widthMeters : 1;
}

export function gridStep(widthMeters: number, stepMeters: number): number {
  return stepMeters * unitsPerMeter(widthMeters);
}

export function snapValue(value: number, step: number): number {
  // A step of 0 turns snapping off. With a step of 5, 7 becomes 5 and 8 becomes 10.
  return step > 0 ? Math.round(value / step) * step : value;
}

export function snapPoint([x, y]: Point, step: number): Point {
  return [round(snapValue(x, step)), round(snapValue(y, step))];
}

/** Square metres. */
export function roomArea(points: readonly Point[], widthMeters: number): number {
  return round(ringArea(points) * (widthMeters / SKETCH_W) ** 2);
}

/** Metres. */
export function wallLength(points: readonly Point[], widthMeters: number): number {
  return round((lengthOf(points) * widthMeters) / SKETCH_W, 2);
}

/** Width and length in canvas units, before the piece is turned. */
export function itemSize({ kind, scale }: FurnitureItem, widthMeters: number): Point {
  const [width, length] = FURNITURE_SIZE[kind];
  // The piece's own scale applies to both sides, so doubling it covers four times the ground.
  const units = unitsPerMeter(widthMeters) * scale;
  return [round(width * units), round(length * units)];
}

export function itemColor({ color, kind }: FurnitureItem): string {
  return color || FURNITURE_COLOR[kind];
}
