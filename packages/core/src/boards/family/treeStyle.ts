import type { Size } from "./familyDrawing";

export interface TreeStyle {
  readonly box: Size;
  /** Between partners. The line to their children begins in its middle. */
  readonly coupleGap: number;
  readonly gap: number;
  /** Between two rows, if its lines need no more. */
  readonly channel: number;
  /** How many people of a small branch hang below each other. */
  readonly tallest: number;
  /** Who married in stands below the partner. */
  readonly isNarrow: boolean;
}

export const ROOMY: TreeStyle = {
  box: { width: 150, height: 44 },
  coupleGap: 40,
  gap: 40,
  channel: 86,
  tallest: 1,
  isNarrow: false,
};

export const NARROW: TreeStyle = {
  box: { width: 88, height: 44 },
  coupleGap: 14,
  gap: 12,
  channel: 44,
  tallest: 1,
  isNarrow: true,
};

/** Between two lines that run beside each other. */
export const LANE = 10;
/** Between a line and the boxes that hang from it. */
export const RAIL = 8;
/** Between boxes that stand below each other as one. */
export const HANGING_GAP = 5;
