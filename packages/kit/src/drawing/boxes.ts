import type { Box } from "./units";

/** Named by the edges that they move. */
export const HANDLES = ["nw", "n", "ne", "e", "se", "s", "sw", "w"] as const;
export type Handle = (typeof HANDLES)[number];
export const CORNERS: readonly Handle[] = HANDLES.filter(isCorner);

export function isCorner(handle: Grip): boolean {
  return handle.length === 2;
}

/** What a drag takes hold of: the whole thing, or a handle. */
export type Grip = "move" | Handle;

/**
 * The box after a drag, always reckoned from the box as it was pressed.
 * A handle leaves the opposite edge where it is and never turns the box inside out.
 */
export function applyDrag(start: Box, grip: Grip, dx: number, dy: number, least = 0): Box {
  if (grip === "move") return { ...start, x: start.x + dx, y: start.y + dy };
  const across = dragSide(start.x, start.width, sideOf(grip, "w", "e"), dx, least);
  const down = dragSide(start.y, start.height, sideOf(grip, "n", "s"), dy, least);
  return { x: across.start, y: down.start, width: across.length, height: down.length };
}

/** Lines that a dragged edge holds to. Where two are equally near, the earlier one wins. */
export interface SnapTargets {
  readonly xs: readonly number[];
  readonly ys: readonly number[];
}

/** The magnet: the box after `applyDrag`, drawn to the nearest lines within reach, and the lines it now holds to. */
export function snapBox(
  box: Box,
  grip: Grip,
  targets: SnapTargets,
  reach: number,
  least = 0,
): { readonly box: Box; readonly lines: SnapTargets } {
  const across = snapSide(box.x, box.width, sideOf(grip, "w", "e"), targets.xs, reach, least);
  const down = snapSide(box.y, box.height, sideOf(grip, "n", "s"), targets.ys, reach, least);
  return {
    box: { x: across.start, y: down.start, width: across.length, height: down.length },
    lines: { xs: across.lines, ys: down.lines },
  };
}

/** Gives a box that was resized by a corner its old proportions back. The side dragged further decides. */
export function keepAspect(start: Box, box: Box, corner: Grip, least = 0): Box {
  const scale = Math.max(box.width / start.width, box.height / start.height);
  const width = Math.max(least, start.width * scale);
  const height = Math.max(least, start.height * scale);
  return {
    x: corner.includes("w") ? start.x + start.width - width : start.x,
    y: corner.includes("n") ? start.y + start.height - height : start.y,
    width,
    height,
  };
}

/** Which end of a side a grip takes hold of. */
type End = "both" | "first" | "last" | "none";

interface Side {
  readonly start: number;
  readonly length: number;
}

function sideOf(grip: Grip, first: "w" | "n", last: "e" | "s"): End {
  if (grip === "move") return "both";
  if (grip.includes(first)) return "first";
  return grip.includes(last) ? "last" : "none";
}

function dragSide(start: number, length: number, end: End, by: number, least: number): Side {
  switch (end) {
    case "both":
      return { start: start + by, length };
    case "first": {
      const shorter = Math.max(least, length - by);
      return { start: start + length - shorter, length: shorter };
    }
    case "last":
      return { start, length: Math.max(least, length + by) };
    case "none":
      return { start, length };
  }
}

function snapSide(
  start: number,
  length: number,
  end: End,
  targets: readonly number[],
  reach: number,
  least: number,
): Side & { readonly lines: readonly number[] } {
  const edges = {
    both: [start, start + length / 2, start + length],
    first: [start],
    last: [start + length],
    none: [],
  }[end];
  let nearest: { readonly line: number; readonly by: number } | undefined;
  for (const edge of edges) {
    for (const line of targets) {
      const by = line - edge;
      if (Math.abs(by) <= reach && (!nearest || Math.abs(by) < Math.abs(nearest.by))) nearest = { line, by };
    }
  }
  if (!nearest) return { start, length, lines: [] };
  return { ...dragSide(start, length, end, nearest.by, least), lines: [nearest.line] };
}
