import type { Point } from "../sketch/canvas";
import { distance } from "../sketch/geometry";
import { snapPoint } from "./measures";
import type { Floor } from "./plan";

export interface Magnet {
  /** Between two lines of the grid. 0 switches the magnet off. */
  readonly step: number;
  /** How near the end or corner of a wall has to be. */
  readonly reach: number;
  /** Where the dragged corner comes from: it must not hold itself back. */
  readonly except?: Point | undefined;
}

/** A point that holds to the walls of its floor, so that rooms close tightly, or else to the grid. */
export function snapToFloor(floor: Floor, point: Point, { step, reach, except }: Magnet): Point {
  if (step === 0) return point;
  let nearest: { readonly corner: Point; readonly away: number } | undefined;
  for (const corner of floor.walls.flatMap(({ points }) => points)) {
    const away = distance(point, corner);
    if (except && distance(corner, except) === 0) continue;
    if (away < (nearest?.away ?? reach)) nearest = { corner, away };
  }
  return nearest?.corner ?? snapPoint(point, step);
}

/** Puts a point exactly beside, above or below another one. */
export function alignWith(from: Point | undefined, [x, y]: Point): Point {
  if (!from) return [x, y];
  return Math.abs(x - from[0]) >= Math.abs(y - from[1]) ? [x, from[1]] : [from[0], y];
}
