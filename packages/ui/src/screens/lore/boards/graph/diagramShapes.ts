import type { NetworkLine, Size, Spot } from "@marlevo/core";
import type { Box, ViewLimits } from "@marlevo/kit";

export const GRAPH_VIEW: ViewLimits = {
  whole: { x: -500, y: -280, width: 1000, height: 560 },
  minZoom: 0.2,
  maxZoom: 4,
};

/** Holds the boxes of all of them, with some ground around. */
export function boxAround(places: readonly Spot[], { width, height }: Size, ground: number): Box {
  const xs = places.map(({ x }) => x);
  const ys = places.map(({ y }) => y);
  const [left, top] = [Math.min(...xs) - width / 2 - ground, Math.min(...ys) - height / 2 - ground];
  return {
    x: left,
    y: top,
    width: Math.max(...xs) + width / 2 + ground - left,
    height: Math.max(...ys) + height / 2 + ground - top,
  };
}

/** From the edge of one box to the edge of the other, so that an arrow's head is not under the box it points to. */
export function linePath({ from, bend, to }: NetworkLine): string {
  return `M${from.x} ${from.y}Q${bend.x} ${bend.y} ${to.x} ${to.y}`;
}

/** The line runs through the middle of the letters. */
export function wordPlace({ word: { x, y } }: NetworkLine): Spot {
  return { x, y: y + 5 };
}
