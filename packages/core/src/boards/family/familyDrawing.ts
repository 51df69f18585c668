/** A family tree as it is drawn. The middle of each box has a place; all of them lie around 0, 0. */
export interface FamilyDrawing {
  /** Of every box. Narrow ones hold a name on two lines. */
  readonly box: Size;
  readonly places: ReadonlyMap<string, Spot>;
  readonly lines: readonly FamilyLine[];
  readonly size: Size;
}

export interface Spot {
  readonly x: number;
  readonly y: number;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

/** Partners have a double line; their children hang from one line, whatever their number. */
export interface FamilyLine {
  readonly kind: "partner" | "parent";
  readonly people: readonly string[];
  /** All of them level or upright. */
  readonly strokes: readonly Stroke[];
}

export type Stroke = readonly [fromX: number, fromY: number, toX: number, toY: number];

export function movedLine({ strokes, ...line }: FamilyLine, right: number, down: number, side: 1 | -1 = 1): FamilyLine {
  return { ...line, strokes: strokes.map(([a, b, c, d]) => [right + side * a, b + down, right + side * c, d + down]) };
}
