import { type Point, round } from "./canvas";
import { distance } from "./geometry";

// Lines of a map as the path texts of a vector drawing.

type Points = readonly Point[];

export function straightPathD(points: Points, closed: boolean): string {
  if (points.length === 0) return "";
  return `M${points.map(place).join(" L")}${closed ? " Z" : ""}`;
}

/** A curve through every point. */
export function smoothPathD(points: Points, closed: boolean): string {
  const [first] = points;
  if (!first || points.length < 3) return straightPathD(points, false);
  const curves = curvesThrough(points, closed).map(([, c1, c2, end]) => ` C${place(c1)} ${place(c2)} ${place(end)}`);
  return `M${place(first)}${curves.join("")}${closed ? " Z" : ""}`;
}

/** Points along the very curve that `smoothPathD` draws. */
export function samplePath(points: Points, closed: boolean, smooth: boolean, perSegment = 8): Point[] {
  const [first] = points;
  if (!smooth || !first || points.length < 3) return [...points];
  const samples = curvesThrough(points, closed).flatMap((curve) =>
    Array.from({ length: perSegment }, (_, step) => pointOn(curve, (step + 1) / perSegment)),
  );
  return [first, ...samples];
}

/** A filled band along a line. Its width may change with the part of the length already travelled, from 0 to 1. */
export function ribbonD(samples: Points, widthAt: (travelled: number) => number): string {
  const line: Point[] = [];
  const lengths: number[] = [];
  let total = 0;
  for (const sample of samples) {
    const last = line.at(-1);
    const step = last ? distance(last, sample) : 0;
    if (last && step <= 0.01) continue;
    total += step;
    line.push(sample);
    lengths.push(total);
  }
  if (line.length < 2) return "";
  const sides = line.map((point, index) => {
    const [before, after] = [line[index - 1] ?? point, line[index + 1] ?? point];
    const half = Math.max(0.1, widthAt((lengths[index] ?? 0) / total)) / 2;
    const scale = half / (distance(before, after) || 1);
    const [nx, ny] = [(before[1] - after[1]) * scale, (after[0] - before[0]) * scale];
    return { left: [point[0] + nx, point[1] + ny], right: [point[0] - nx, point[1] - ny] } as const;
  });
  return straightPathD([...sides.map(({ left }) => left), ...sides.map(({ right }) => right).reverse()], true);
}

/** A number as short as it can be written. */
function place([x, y]: Point): string {
  return `${round(x)} ${round(y)}`;
}

type Curve = readonly [start: Point, startPull: Point, endPull: Point, end: Point];

/**
 * One curve for each segment (a uniform Catmull–Rom spline).
 * An open line has no neighbours beyond its ends, so the ends stand in for them.
 */
function curvesThrough(points: Points, closed: boolean): Curve[] {
  const count = points.length;
  const at = (index: number): Point => {
    const place = closed ? (index + count) % count : Math.min(Math.max(index, 0), count - 1);
    return points[place] ?? [0, 0];
  };
  return Array.from({ length: closed ? count : count - 1 }, (_, index) => {
    const [before, start, end, after] = [at(index - 1), at(index), at(index + 1), at(index + 2)];
    return [
      start,
      [start[0] + (end[0] - before[0]) / 6, start[1] + (end[1] - before[1]) / 6],
      [end[0] - (after[0] - start[0]) / 6, end[1] - (after[1] - start[1]) / 6],
      end,
    ];
  });
}

function pointOn([start, startPull, endPull, end]: Curve, t: number): Point {
  const u = 1 - t;
  const blend = (axis: 0 | 1) =>
    u ** 3 * start[axis] + 3 * u ** 2 * t * startPull[axis] + 3 * u * t ** 2 * endPull[axis] + t ** 3 * end[axis];
  return [blend(0), blend(1)];
}
