/*
 * Turns what stands on a floor into rectangles, each with a middle, a size and an angle, and marks
 * the grid ground they cover. obstaclesOn gathers them from the lists of a floor, and sidesOf
 * gives the edges of a room in the same shape, so takeGround can work on either.
 */
import type { Point } from "../../sketch/canvas";
import { lineWidth } from "../../text/lineWidth";
import { itemSize } from "../measures";
import type { Floor } from "../plan";
import type { Opening, Room } from "../planItems";
import type { Bounds, FloorGrid } from "./floorGrid";

/** What a name shouldn't lie on. */
export interface Obstacle {
  /** Its middle. */
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly length: number;
  /** In degrees. */
  readonly angle: number;
}

/** Furniture but for rugs, stairs, texts, and the ground over which doors swing. */
export function obstaclesOn({ items, stairs, labels, openings }: Floor, widthMeters: number): readonly Obstacle[] {
  const pieces = items.filter(({ kind }) => kind !== "rug");
  return [
    ...pieces.map((item) => {
      const [width, length] = itemSize(item, widthMeters);
      return { x: item.x, y: item.y, angle: item.angle, width, length };
    }),
    ...stairs,
    ...labels.map(({ x, y, angle, fontSize, text }) => {
      return { x, y, angle, width: lineWidth(text) * fontSize, length: fontSize };
    }),
    ...openings.flatMap(swingOf),
  ];
}

/** Takes the ground under it, and some air around. */
export function takeGround(grid: FloorGrid, { x, y, width, length, angle }: Obstacle, air: number): void {
  const turn = (angle * Math.PI) / 180;
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
  const [halfWidth, halfLength] = [width / 2 + air, length / 2 + air];
  // Half the sides of the upright box around the turned rectangle. A 40 by 20 piece without air,
  // turned 90 degrees, reaches 10 sideways and 20 up and down.
  const besides = Math.abs(cos) * halfWidth + Math.abs(sin) * halfLength;
  const above = Math.abs(sin) * halfWidth + Math.abs(cos) * halfLength;
  grid.take({ left: x - besides, right: x + besides, top: y - above, bottom: y + above }, ([atX, atY]) => {
    const [right, down] = [atX - x, atY - y];
    // Turns the offset back by the angle, to compare it with the unturned halves. A side of length
    // 0 covers nothing unless there is air.
    return Math.abs(right * cos + down * sin) < halfWidth && Math.abs(down * cos - right * sin) < halfLength;
  });
}

/** The sides of a room, as thin as lines. */
export function sidesOf({ points }: Room): readonly Obstacle[] {
  return points.map(([x, y], i) => {
    // For the first point this is the last one, so the closing side is included.
    const [beforeX, beforeY] = points.at(i - 1) ?? [x, y];
    const [right, down] = [x - beforeX, y - beforeY];
    const angle = (Math.atan2(down, right) * 180) / Math.PI;
    return { x: beforeX + right / 2, y: beforeY + down / 2, width: Math.hypot(right, down), length: 0, angle };
  });
}

export function boundsOf(points: readonly Point[], air = 0): Bounds {
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  return {
    left: Math.min(...xs) - air,
    right: Math.max(...xs) + air,
    top: Math.min(...ys) - air,
    bottom: Math.max(...ys) + air,
  };
}

function swingOf({ kind, x, y, angle, width, flip }: Opening): readonly Obstacle[] {
  if (kind !== "door" && kind !== "double") return [];
  // Each leaf of a double door is half as wide, so it reaches half as far.
  const length = kind === "door" ? width : width / 2;
  const turn = (angle * Math.PI) / 180;
  // A door 30 wide at 5,0 with angle 0 gets its middle at 5,15, or at 5,-15 when flipped.
  const aside = ((flip ? -1 : 1) * length) / 2;
  return [{ x: x - aside * Math.sin(turn), y: y + aside * Math.cos(turn), width, length, angle }];
}
