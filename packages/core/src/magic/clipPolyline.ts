import type { Point } from "../sketch/canvas";

/** The part of a map that a closer map shows. */
export interface MapWindow {
  readonly x: number;
  readonly y: number;
  readonly w: number;
  readonly h: number;
  /** New canvas units for each old one. */
  readonly scale: number;
}

/** What lies inside the window. A line that leaves and comes back gives several runs. */
export function clipPolyline(line: readonly Point[], window: MapWindow): Point[][] {
  const runs: Point[][] = [];
  let isOpen = false;
  for (const [index, b] of line.entries()) {
    const a = line[index - 1];
    const piece = a && clipSegment(a, b, window);
    if (piece) {
      const run = runs.at(-1);
      if (isOpen && run) run.push(piece.end);
      else runs.push([piece.start, piece.end]);
    }
    isOpen = piece?.staysInside === true;
  }
  return runs;
}

function clipSegment(a: Point, b: Point, { x, y, w, h }: MapWindow) {
  const [dx, dy] = [b[0] - a[0], b[1] - a[1]];
  let [first, last] = [0, 1];
  for (const [step, room] of [
    [-dx, a[0] - x],
    [dx, x + w - a[0]],
    [-dy, a[1] - y],
    [dy, y + h - a[1]],
  ] as const) {
    if (step === 0 && room < 0) return null;
    if (step < 0) first = Math.max(first, room / step);
    if (step > 0) last = Math.min(last, room / step);
  }
  if (first > last) return null;
  const at = (part: number): Point => [a[0] + dx * part, a[1] + dy * part];
  return { start: at(first), end: at(last), staysInside: last === 1 };
}
