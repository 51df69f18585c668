import type { Point } from "../../sketch/canvas";

/** Where the name of a room can be read. Lengths are canvas units. */
export interface RoomName {
  /** One below the other. A name that had to be cut ends its words with a point. */
  readonly lines: readonly string[];
  readonly size: number;
  readonly lineHeight: number;
  /** The middle of all lines. */
  readonly x: number;
  readonly y: number;
  /** When the name stands outside: from the name into the room. */
  readonly leader?: readonly [from: Point, to: Point];
}

/** Of a line of size 1. */
export const LINE_HEIGHT = 1.1;
