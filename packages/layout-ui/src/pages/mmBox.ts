/*
 * Turns a rectangle in millimetres into CSS offsets and sizes.
 */
import type { Rect } from "@marlevo/layout-engine";

export function mmBox({ x, y, width, height }: Rect) {
  return { left: `${x}mm`, top: `${y}mm`, width: `${width}mm`, height: `${height}mm` };
}
