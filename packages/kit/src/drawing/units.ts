/** A place in the drawing, in the drawing's own units: map units, millimetres, whatever it is drawn in. */
export type Point = readonly [x: number, y: number];

/** An upright rectangle in the drawing, in its units. */
export interface Box {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/** A place in the window, in screen pixels. Every pointer event is one. */
export interface ScreenPoint {
  readonly clientX: number;
  readonly clientY: number;
}

/** A way across the window, in screen pixels. */
export interface ScreenTravel {
  readonly rightPx: number;
  readonly downPx: number;
}
