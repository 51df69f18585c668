import type { LinkKind } from "@marlevo/core";
import type { Box, ViewLimits } from "@marlevo/kit";

/** The middle of a thing in the diagram. */
export interface Place {
  readonly x: number;
  readonly y: number;
}

export const NODE_W = 150;
export const NODE_H = 44;

export const GRAPH_VIEW: ViewLimits = {
  whole: { x: -500, y: -280, width: 1000, height: 560 },
  minZoom: 0.2,
  maxZoom: 4,
};

/** Holds the boxes of all of them, with some ground around. */
export function boxAround(places: readonly Place[], ground: number): Box {
  const xs = places.map(({ x }) => x);
  const ys = places.map(({ y }) => y);
  const [left, top] = [Math.min(...xs) - NODE_W / 2 - ground, Math.min(...ys) - NODE_H / 2 - ground];
  return {
    x: left,
    y: top,
    width: Math.max(...xs) + NODE_W / 2 + ground - left,
    height: Math.max(...ys) + NODE_H / 2 + ground - top,
  };
}

/** From the edge of one box to the edge of the other, so that an arrow's head is not under the box it points to. */
export function linePath(kind: LinkKind, a: Place, b: Place): string {
  if (kind === "parent") {
    const [top, bottom] = [a.y + NODE_H / 2, b.y - NODE_H / 2];
    return `M${a.x} ${top}C${a.x} ${top + 45} ${b.x} ${bottom - 45} ${b.x} ${bottom}`;
  }
  const [start, end] = [edgeTowards(a, b), edgeTowards(b, a)];
  if (kind !== "partner") return `M${start.x} ${start.y}L${end.x} ${end.y}`;
  return [-2.5, 2.5].map((apart) => `M${start.x} ${start.y + apart}L${end.x} ${end.y + apart}`).join("");
}

/** Where the word of a link stands: its line runs through the middle of the letters. */
export function wordPlace(a: Place, b: Place): Place {
  return { x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 + 5 };
}

function edgeTowards(from: Place, to: Place): Place {
  const [across, down] = [to.x - from.x, to.y - from.y];
  // Boxes that lie over each other have no way between them: the line stays under both.
  const part = Math.min(NODE_W / 2 / Math.abs(across), NODE_H / 2 / Math.abs(down), 0.5);
  return { x: from.x + across * part, y: from.y + down * part };
}

const MAX_SHOWN = 20;

/** What fits into a box. */
export function shorten(name: string): string {
  return name.length > MAX_SHOWN ? `${name.slice(0, MAX_SHOWN - 1)}…` : name;
}
