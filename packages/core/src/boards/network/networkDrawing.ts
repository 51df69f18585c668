import type { Size, Spot } from "../family/familyDrawing";

/** A network as it is drawn: the middle of each box, and a line for each link. */
export interface NetworkDrawing {
  readonly box: Size;
  readonly places: ReadonlyMap<string, Spot>;
  readonly lines: ReadonlyMap<string, NetworkLine>;
}

/** From the edge of one box to that of the other. */
export interface NetworkLine {
  readonly from: Spot;
  readonly to: Spot;
  /** Of a quadratic curve. A straight line has it in its middle. */
  readonly bend: Spot;
  /** The middle of the word. */
  readonly word: Spot;
}

export const NETWORK_BOX: Size = { width: 150, height: 44 };
/** What boxes and lines keep free around a box. */
export const AIR = { x: 24, y: 18 };
