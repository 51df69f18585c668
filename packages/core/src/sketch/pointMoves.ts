import { bounds, clampX, clampY, type Point, round, SKETCH_H, SKETCH_W } from "./canvas";

// What drawn maps and floor plans share when things and their points are moved. A point that isn't there changes nothing.

type Points = readonly Point[];

/** How far the points can go together: a shape pushed against the edge stops there and keeps its form. */
export function clampShift(points: Points, dx: number, dy: number): Point {
  const { left, top, right, bottom } = bounds(points);
  return [Math.min(Math.max(dx, -left), SKETCH_W - right), Math.min(Math.max(dy, -top), SKETCH_H - bottom)];
}

export function shift(points: Points, [dx, dy]: Point): Points {
  return points.map(([x, y]) => [round(x + dx), round(y + dy)]);
}

/** Moves what has a single position; each coordinate stops at the edge by itself. */
export function slide<T extends { readonly x: number; readonly y: number }>(thing: T, dx: number, dy: number): T {
  return { ...thing, x: clampX(thing.x + dx), y: clampY(thing.y + dy) };
}

export function replacePoint(points: Points, index: number, x: number, y: number): Points {
  return points[index] ? points.with(index, [clampX(x), clampY(y)]) : points;
}

export function insertAfter(points: Points, index: number, x: number, y: number, limit: number): Points {
  if (!points[index] || points.length >= limit) return points;
  return points.toSpliced(index + 1, 0, [clampX(x), clampY(y)]);
}

export function dropPoint(points: Points, index: number, least: number): Points {
  return points[index] && points.length > least ? points.toSpliced(index, 1) : points;
}
