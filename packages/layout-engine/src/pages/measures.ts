import { clamp, round } from "@marlevo/core";

export const MM_PER_PT = 25.4 / 72;

/**
 * Measures that are worked out from others lose their last digits on the way.
 * Text is measured again when a frame has another size, so equal sizes must come out equal.
 */
export function roundMm(mm: number): number {
  return round(mm, 3);
}

/** What is no number becomes the least. */
export function within(value: number, least: number, most: number): number {
  return Number.isFinite(value) ? clamp(value, least, most) : least;
}

/** Whether two frames lie alike, but for digits that were lost on the way. */
export function isSamePlace(a: Rect, b: Rect): boolean {
  return (["x", "y", "width", "height"] as const).every((side) => Math.abs(a[side] - b[side]) < 0.05);
}

/** A rectangle on a page, or in a picture. */
export interface Rect {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
