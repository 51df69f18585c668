import { clamp, type Point, round } from "./canvas";

/** The frame around a selected thing. The position is its centre; a positive angle turns it clockwise on screen. */
export interface RotatedBox {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly angle: number;
}

/** The sides that each handle moves along the box's own axes: -1 the left or top one, 1 the right or bottom one. */
export const HANDLE_SIGNS = {
  nw: [-1, -1],
  n: [0, -1],
  ne: [1, -1],
  e: [1, 0],
  se: [1, 1],
  s: [0, 1],
  sw: [-1, 1],
  w: [-1, 0],
} as const;

export type ResizeHandle = keyof typeof HANDLE_SIGNS;

/** A point of the map as the turned box sees it, from its centre. */
export function toLocal([x, y]: Point, centre: Point, angle: number): Point {
  return turn([x - centre[0], y - centre[1]], -angle);
}

export function fromLocal(point: Point, centre: Point, angle: number): Point {
  const [dx, dy] = turn(point, angle);
  return [centre[0] + dx, centre[1] + dy];
}

export interface ResizeOptions {
  /** Only a corner can keep the proportions. */
  readonly keepRatio: boolean;
  readonly min?: number;
  readonly max?: number;
}

/** Drags a handle to the pointer. The opposite side or corner stays where it is, and the box never flips over. */
export function resizeBox(
  box: RotatedBox,
  handle: ResizeHandle,
  pointer: Point,
  { keepRatio, min = 4, max = 4000 }: ResizeOptions,
): RotatedBox {
  const [sx, sy] = HANDLE_SIGNS[handle];
  const centre: Point = [box.x, box.y];
  const [x, y] = toLocal(pointer, centre, box.angle);
  let width = sx === 0 ? box.width : clamp(sx * x + box.width / 2, min, max);
  let height = sy === 0 ? box.height : clamp(sy * y + box.height / 2, min, max);
  if (keepRatio && sx !== 0 && sy !== 0) {
    // The measure that changed more leads, and both stop as soon as one meets its limit: a picture is never distorted.
    const [least, most] = [min / Math.min(box.width, box.height), max / Math.max(box.width, box.height)];
    const scale = clamp(Math.max(width / box.width, height / box.height), least, most);
    width = box.width * scale;
    height = box.height * scale;
  }

  const growth: Point = [(sx * (width - box.width)) / 2, (sy * (height - box.height)) / 2];
  const [newX, newY] = fromLocal(growth, centre, box.angle);
  return { x: newX, y: newY, width, height, angle: box.angle };
}

/** The angle that turns the handle above a box towards the pointer; it can snap to steps of 15 degrees. */
export function angleFromPointer(pivot: Point, pointer: Point, snap = false): number {
  const direction = (Math.atan2(pointer[1] - pivot[1], pointer[0] - pivot[0]) * 180) / Math.PI + 90;
  const angle = snap ? round(direction / 15, 0) * 15 : direction;
  return round(((((angle + 180) % 360) + 360) % 360) - 180);
}

function turn([x, y]: Point, degrees: number): Point {
  const angle = (degrees * Math.PI) / 180;
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  return [x * cos - y * sin, x * sin + y * cos];
}
