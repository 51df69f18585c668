import { isFiniteNumber, listOf } from "../record/storedValues";

/** Every drawn map and floor plan lies on one sheet of this size, x to the right and y downwards. */
export const SKETCH_W = 2000;
export const SKETCH_H = 1300;

export type Point = readonly [x: number, y: number];

/**
 * Halves go up, also below zero.
 * Dividing back keeps 10.1 from becoming 10.100000000000001, and adding 0 turns -0 into 0.
 */
export function round(value: number, decimals = 1): number {
  const scale = 10 ** decimals;
  return Math.round(value * scale) / scale + 0;
}

export function clamp(value: number, least: number, most: number): number {
  return Math.min(Math.max(value, least), most);
}

export function clampX(x: number): number {
  return round(clamp(x, 0, SKETCH_W));
}

export function clampY(y: number): number {
  return round(clamp(y, 0, SKETCH_H));
}

/** The points of a stored line that can be read, up to the limit. */
export function cleanPoints(raw: unknown, limit: number): Point[] {
  const points: Point[] = [];
  for (const entry of listOf(raw)) {
    if (points.length === limit) break;
    if (!Array.isArray(entry)) continue;
    const [x, y]: readonly unknown[] = entry;
    if (isFiniteNumber(x) && isFiniteNumber(y)) points.push([clampX(x), clampY(y)]);
  }
  return points;
}

export interface Bounds {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export function bounds(points: readonly Point[]): Bounds {
  let [left, top, right, bottom] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const [x, y] of points) {
    left = Math.min(left, x);
    top = Math.min(top, y);
    right = Math.max(right, x);
    bottom = Math.max(bottom, y);
  }
  return { left, top, right, bottom };
}
