import type { Point } from "./canvas";
import { distance } from "./geometry";
import { angleFromPointer, type ResizeHandle } from "./rotatedBox";

/** A handle on its way, always reckoned from the thing as it was when it was pressed. */
export interface HandlePull {
  readonly handle: ResizeHandle | "rot";
  readonly from: Point;
  readonly to: Point;
  /** Turns in steps, and lets the proportions of a picture go. */
  readonly shift: boolean;
}

interface Turnable {
  readonly x: number;
  readonly y: number;
  readonly angle: number;
}

/** How a thing of one size is turned about its place, and how often as large it has grown from its middle. */
export function pullThing({ x, y, angle }: Turnable, { handle, from, to, shift }: HandlePull, middle: Point = [x, y]) {
  if (handle === "rot") return { angle: angleFromPointer([x, y], to, shift), growth: 1 };
  return { angle, growth: distance(to, middle) / Math.max(1e-6, distance(from, middle)) };
}
