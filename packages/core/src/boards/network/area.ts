/*
 * Rectangles around a middle point, with y growing downwards, and the tests for overlap and
 * containment.
 */
import type { Spot } from "../family/familyDrawing";
import { NETWORK_BOX } from "./networkDrawing";

export interface Area {
  readonly left: number;
  readonly right: number;
  readonly top: number;
  readonly bottom: number;
}

export function areaAround({ x, y }: Spot, halfWidth: number, halfHeight = halfWidth): Area {
  return { left: x - halfWidth, right: x + halfWidth, top: y - halfHeight, bottom: y + halfHeight };
}

/**
 * The extras go on both sides: besides 6 and above 6 give 162 by 56 around a box of 150 by 44.
 */
export function boxAt(place: Spot, besides = 0, above = 0): Area {
  return areaAround(place, NETWORK_BOX.width / 2 + besides, NETWORK_BOX.height / 2 + above);
}

/**
 * Areas that only share an edge do not touch while air is 0.
 */
export function touches(a: Area, b: Area, air = 0): boolean {
  return a.left < b.right + air && b.left < a.right + air && a.top < b.bottom + air && b.top < a.bottom + air;
}

export function isIn({ x, y }: Spot, { left, right, top, bottom }: Area): boolean {
  return x > left && x < right && y > top && y < bottom;
}
