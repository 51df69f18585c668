import { clamp, type Point, round } from "./canvas";

type Points = readonly Point[];

/** Fewer points along the same line; a long free-hand line would be too deep for recursion. */
export function simplifyPoints(points: Points, tolerance: number): Point[] {
  if (points.length <= 2) return [...points];
  const kept = new Set([0, points.length - 1]);
  const ranges: [start: number, end: number][] = [[0, points.length - 1]];
  for (let range = ranges.pop(); range; range = ranges.pop()) {
    const [start, end] = range;
    const [a, b] = [points[start], points[end]];
    if (!a || !b) continue;
    let farthest = { index: -1, distance: tolerance };
    for (let index = start + 1; index < end; index++) {
      const distance = distanceToSegment(points[index] ?? a, a, b);
      if (distance > farthest.distance) farthest = { index, distance };
    }
    if (farthest.index < 0) continue;
    kept.add(farthest.index);
    ranges.push([start, farthest.index], [farthest.index, end]);
  }
  return points.filter((_, index) => kept.has(index));
}

export function distance(a: Point, b: Point): number {
  return Math.hypot(b[0] - a[0], b[1] - a[1]);
}

export function distanceToSegment(point: Point, a: Point, b: Point): number {
  return distance(point, nearestOnSegment(point, a, b));
}

export function nearestOnSegment([x, y]: Point, a: Point, b: Point): Point {
  const [dx, dy] = [b[0] - a[0], b[1] - a[1]];
  const squared = dx * dx + dy * dy;
  if (squared === 0) return a;
  const along = clamp(((x - a[0]) * dx + (y - a[1]) * dy) / squared, 0, 1);
  return [a[0] + along * dx, a[1] + along * dy];
}

export function lengthOf(points: Points): number {
  return points.reduce((sum, point, index) => sum + distance(points[index - 1] ?? point, point), 0);
}

export function ringArea(ring: Points): number {
  return Math.abs(sumOfSides(ring, (_a, _b, cross) => cross)) / 2;
}

/** Where a terrain's name is written. */
export function centroid(points: Points): Point {
  const [first] = points;
  if (!first) return [0, 0];
  const doubleArea = sumOfSides(points, (_a, _b, cross) => cross);
  if (Math.abs(doubleArea) < 1e-6) {
    const mean = (axis: 0 | 1) => points.reduce((sum, point) => sum + point[axis], 0) / points.length;
    return [round(mean(0)), round(mean(1))];
  }
  const middle = (axis: 0 | 1) => sumOfSides(points, (a, b, cross) => (a[axis] + b[axis]) * cross) / (3 * doubleArea);
  return [round(middle(0)), round(middle(1))];
}

/** Where the name of a line is written: halfway along its length. */
export function pathMiddle(points: Points): Point {
  const half = lengthOf(points) / 2;
  let walked = 0;
  for (const [index, b] of points.entries()) {
    const a = points[index - 1] ?? b;
    const length = distance(a, b);
    if (length > 0 && walked + length >= half) {
      const along = (half - walked) / length;
      return [round(a[0] + (b[0] - a[0]) * along), round(a[1] + (b[1] - a[1]) * along)];
    }
    walked += length;
  }
  return points[0] ?? [0, 0];
}

/**
 * The largest 1, 2 or 5 with any number of zeros that isn't above the value.
 * The value's own digits are read, for a logarithm can miss 1000 by a hair.
 */
export function niceDistance(meters: number): number {
  if (!Number.isFinite(meters) || meters <= 0) return 1;
  const [digits, power] = meters.toExponential().split("e");
  const lead = [5, 2].find((nice) => Number(digits) >= nice) ?? 1;
  return Number(`${lead}e${power}`);
}

function sumOfSides(ring: Points, measure: (a: Point, b: Point, cross: number) => number): number {
  return ring.reduce((sum, a, index) => {
    const b = ring[index + 1] ?? ring[0] ?? a;
    return sum + measure(a, b, a[0] * b[1] - b[0] * a[1]);
  }, 0);
}
