import { bounds, type Point, round } from "../sketch/canvas";
import { distance, nearestOnSegment } from "../sketch/geometry";
import { samplePath } from "../sketch/pathText";
import { isClosedWall } from "./outlines";
import type { Floor } from "./plan";
import { turnAngle, type Wall } from "./planItems";

export interface WallHit {
  readonly wallId: string;
  readonly point: Point;
  /** The direction of the wall there, 0 to 180 degrees, whichever way it was drawn. */
  readonly angle: number;
  readonly distance: number;
}

/** The place on a wall where a door or window would sit. */
export function nearestWall(
  { walls }: Pick<Floor, "walls">,
  x: number,
  y: number,
  maxDistance: number,
): WallHit | null {
  let nearest: WallHit | null = null;
  for (const wall of walls) {
    if (!mayReach(wall, x, y, maxDistance)) continue;
    const line = lineOf(wall);
    for (const [index, b] of line.entries()) {
      const a = line[index - 1];
      if (!a || distance(a, b) === 0) continue;
      const point = nearestOnSegment([x, y], a, b);
      const away = distance([x, y], point);
      if (away > maxDistance || (nearest && away >= nearest.distance)) continue;
      const direction = (Math.atan2(b[1] - a[1], b[0] - a[0]) * 180) / Math.PI;
      nearest = {
        wallId: wall.id,
        point: [round(point[0]), round(point[1])],
        angle: turnAngle((direction + 180) % 180),
        distance: away,
      };
    }
  }
  return nearest;
}

/** Each door of a plan looks for its wall at every drawing, so the walls far away have to cost next to nothing. */
function mayReach({ points, smooth }: Wall, x: number, y: number, maxDistance: number): boolean {
  const { left, top, right, bottom } = bounds(points);
  // A curve swings out of the box of its points by a sixth of it at most.
  const [marginX, marginY] = smooth ? [(right - left) / 6, (bottom - top) / 6] : [0, 0];
  return (
    x >= left - marginX - maxDistance &&
    x <= right + marginX + maxDistance &&
    y >= top - marginY - maxDistance &&
    y <= bottom + marginY + maxDistance
  );
}

/** The wall as it is drawn. */
function lineOf({ points, smooth }: Wall): readonly Point[] {
  if (!smooth) return points;
  const isClosed = isClosedWall(points);
  return samplePath(isClosed ? points.slice(0, -1) : points, isClosed, true, 10);
}
