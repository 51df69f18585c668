import { clamp, type Point, round } from "../sketch/canvas";

type Points = readonly Point[];

/** A wall that comes back to its first point. A ring needs three corners, so four points. */
export function isClosedWall(points: Points): boolean {
  const [first, last] = [points[0], points.at(-1)];
  return points.length > 3 && first?.[0] === last?.[0] && first?.[1] === last?.[1];
}

export function closedWall(points: Points): Points {
  return [...points, ...points.slice(0, 1)];
}

/** The corners of the box between two points, clockwise from the top left. */
export function rectPoints(a: Point, b: Point): Point[] {
  const [left, right] = [Math.min(a[0], b[0]), Math.max(a[0], b[0])];
  const [top, bottom] = [Math.min(a[1], b[1]), Math.max(a[1], b[1])];
  return [
    [left, top],
    [right, top],
    [right, bottom],
    [left, bottom],
  ];
}

/** The ellipse inside the box between two points, clockwise from the top. */
export function ellipsePoints(a: Point, b: Point, count = 12): Point[] {
  const corners = clamp(round(count, 0), 6, 48);
  const [x, y] = [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
  const [halfWidth, halfHeight] = [Math.abs(b[0] - a[0]) / 2, Math.abs(b[1] - a[1]) / 2];
  return Array.from({ length: corners }, (_, index) => {
    const angle = (index / corners - 0.25) * 2 * Math.PI;
    return [round(x + halfWidth * Math.cos(angle)), round(y + halfHeight * Math.sin(angle))];
  });
}
