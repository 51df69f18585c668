import type { Path } from "opentype.js";

export interface OutlinePoint {
  readonly x: number;
  readonly y: number;
  /** Others only pull the line towards them. */
  readonly isOnLine: boolean;
}

export type Contour = readonly OutlinePoint[];

/** Most fonts that one buys draw with cubic curves. TrueType has quadratic ones, of which several take the place of each. */
export function quadraticContours({ commands }: Path): readonly Contour[] {
  const contours: OutlinePoint[][] = [];
  let [x, y] = [0, 0];
  for (const step of commands) {
    if (step.type === "Z") continue;
    if (step.type === "M") contours.push([]);
    if (step.type === "C")
      contours.at(-1)?.push(...curve(cubic(x, step.x1, step.x2, step.x), cubic(y, step.y1, step.y2, step.y)));
    else contours.at(-1)?.push(pointAt(step.x, step.y, true));
    [x, y] = [step.x, step.y];
  }
  return contours;
}

function curve(across: Cubic, up: Cubic): readonly OutlinePoint[] {
  const parts = Math.max(1, Math.ceil(Math.cbrt(Math.hypot(across.bend, up.bend) / MOST_ASTRAY)));
  return Array.from({ length: parts }, (_, part) => [part / parts, (part + 1) / parts] as const).flatMap(
    ([from, to]) => [
      pointAt(across.pullBetween(from, to), up.pullBetween(from, to), false),
      pointAt(across.at(to), up.at(to), true),
    ],
  );
}

function pointAt(x: number, y: number, isOnLine: boolean): OutlinePoint {
  return { x: Math.round(x), y: Math.round(y), isOnLine };
}

/** In units of the font, mostly a thousandth of its size: less than rounding does. */
const MOST_ASTRAY = 0.4;

type Cubic = ReturnType<typeof cubic>;

/** One dimension of a curve. */
function cubic(start: number, pull: number, lastPull: number, end: number) {
  const at = (t: number) =>
    start * (1 - t) ** 3 + 3 * pull * t * (1 - t) ** 2 + 3 * lastPull * t ** 2 * (1 - t) + end * t ** 3;
  const slope = (t: number) =>
    3 * ((pull - start) * (1 - t) ** 2 + 2 * (lastPull - pull) * t * (1 - t) + (end - lastPull) * t ** 2);
  return {
    at,
    /** How far a single quadratic curve would be astray. */
    bend: ((end - 3 * lastPull + 3 * pull - start) * Math.sqrt(3)) / 36,
    pullBetween: (from: number, to: number) => (at(from) + at(to)) / 2 + ((to - from) * (slope(from) - slope(to))) / 4,
  };
}
