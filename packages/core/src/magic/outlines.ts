import { clamp, type Point, round, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { distance, distanceToSegment } from "../sketch/geometry";
import type { Rng } from "./seededRand";

// What a proposed map is drawn with: coasts, winding lines, and the questions asked before something is placed.

type Points = readonly Point[];

export function clampPoint([x, y]: Point, margin = 40): Point {
  return [round(clamp(x, margin, SKETCH_W - margin)), round(clamp(y, margin, SKETCH_H - margin))];
}

/** An irregular outline around a centre: a plain ellipse at a roughness of 0, a very broken one at 1. */
export function blob(
  rng: Rng,
  [x, y]: Point,
  [radiusX, radiusY]: Point,
  { rough = 0.35, count = 44, margin = 40 } = {},
): Point[] {
  const waves = [0.5, 0.24, 0.16].map((height, index) => ({
    turns: index + 2,
    phase: rng.range(0, 2 * Math.PI),
    height: height * rough * rng.range(0.7, 1.2),
  }));
  return Array.from({ length: count }, (_, index) => {
    const angle = (index / count) * 2 * Math.PI;
    const reach = waves.reduce((sum, wave) => sum + wave.height * Math.cos(wave.turns * angle + wave.phase), 1);
    return clampPoint([x + radiusX * reach * Math.cos(angle), y + radiusY * reach * Math.sin(angle)], margin);
  });
}

/** A line that swings to both sides on its way, like a river or an old road. */
export function wander(rng: Rng, from: Point, to: Point, steps: number, swing: number): Point[] {
  const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
  const length = Math.hypot(dx, dy) || 1;
  const between = Array.from({ length: steps - 1 }, (_, index) => {
    const along = (index + 1) / steps;
    const aside = rng.range(-swing, swing) / length;
    return clampPoint([from[0] + dx * along - dy * aside, from[1] + dy * along + dx * aside], 10);
  });
  return [roundPoint(from), ...between, roundPoint(to)];
}

export function ellipseLine([x, y]: Point, [radiusX, radiusY]: Point, count = 28): Point[] {
  const ring = Array.from({ length: count }, (_, index): Point => {
    const angle = (index / count) * 2 * Math.PI;
    return roundPoint([x + radiusX * Math.cos(angle), y + radiusY * Math.sin(angle)]);
  });
  return [...ring, ...ring.slice(0, 1)];
}

/** Touching counts as crossing; running along each other doesn't. */
export function segmentIntersection(a: Point, b: Point, c: Point, d: Point): Point | null {
  const [rx, ry] = [b[0] - a[0], b[1] - a[1]];
  const [sx, sy] = [d[0] - c[0], d[1] - c[1]];
  const cross = rx * sy - ry * sx;
  if (Math.abs(cross) < 1e-9) return null;
  const [gapX, gapY] = [c[0] - a[0], c[1] - a[1]];
  const alongFirst = (gapX * sy - gapY * sx) / cross;
  const alongSecond = (gapX * ry - gapY * rx) / cross;
  if (alongFirst < 0 || alongFirst > 1 || alongSecond < 0 || alongSecond > 1) return null;
  return roundPoint([a[0] + alongFirst * rx, a[1] + alongFirst * ry]);
}

/** Where any of the lines meets another one. */
export function crossings(lines: readonly Points[], other: Points): Point[] {
  const found: Point[] = [];
  for (const line of lines) {
    for (const [index, b] of line.entries()) {
      const a = line[index - 1];
      if (!a) continue;
      const [left, right] = [Math.min(a[0], b[0]), Math.max(a[0], b[0])];
      for (let step = 1; step < other.length; step++) {
        const [c = b, d = b] = [other[step - 1], other[step]];
        // Most pairs lie far apart, and this tells it ten times as fast.
        if ((c[0] < left && d[0] < left) || (c[0] > right && d[0] > right)) continue;
        const crossing = segmentIntersection(a, b, c, d);
        if (crossing) found.push(crossing);
      }
    }
  }
  return found;
}

export function distToPolyline(point: Point, line: Points): number {
  return line.reduce(
    (least, b, index) => (index === 0 ? least : Math.min(least, distanceToSegment(point, line[index - 1] ?? b, b))),
    Infinity,
  );
}

/** The distance to an outline whose last point joins the first. */
export function distToRing(point: Point, ring: Points): number {
  return distToPolyline(point, [...ring, ...ring.slice(0, 1)]);
}

export interface Stop {
  readonly at: Point;
  /** Of length 1, square to the line. */
  readonly normal: Point;
}

/** Evenly spaced places along a line, also across its corners. */
export function walk(line: Points, step: number): Stop[] {
  const stops: Stop[] = [];
  let ahead = step / 2;
  for (const [index, b] of line.entries()) {
    const a = line[index - 1] ?? b;
    const length = distance(a, b);
    if (length === 0) continue;
    const [ux, uy] = [(b[0] - a[0]) / length, (b[1] - a[1]) / length];
    for (; ahead <= length; ahead += step) {
      stops.push({ at: [a[0] + ux * ahead, a[1] + uy * ahead], normal: [-uy, ux] });
    }
    ahead -= length;
  }
  return stops;
}

export function pointInPolygon([x, y]: Point, polygon: Points): boolean {
  let inside = false;
  let [beforeX, beforeY] = polygon.at(-1) ?? [0, 0];
  for (const [cornerX, cornerY] of polygon) {
    const crosses = cornerY > y !== beforeY > y;
    if (crosses && x < ((beforeX - cornerX) * (y - cornerY)) / (beforeY - cornerY) + cornerX) inside = !inside;
    [beforeX, beforeY] = [cornerX, cornerY];
  }
  return inside;
}

export function roundPoint([x, y]: Point): Point {
  return [round(x), round(y)];
}
