import { type Point, round, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import type { MetreRect } from "./furnisher";

/** How a building in metres lies in the middle of the canvas. */
export interface PlanFrame {
  readonly widthMeters: number;
  readonly unitsPerMeter: number;
  /** The north-west corner of the building. */
  readonly corner: Point;
}

/** Metres of ground on each side. */
const AROUND = { garden: 4, bare: 1.2 } as const;

/** As large as a building and its garden need. */
export function frameFor(width: number, depth: number, ground: keyof typeof AROUND): PlanFrame {
  const [wide, deep] = [width + 2 * AROUND[ground], depth + 2 * AROUND[ground]];
  const widthMeters = Math.ceil(Math.max(wide, (deep * SKETCH_W) / SKETCH_H));
  const unitsPerMeter = SKETCH_W / widthMeters;
  const corner: Point = [(SKETCH_W - width * unitsPerMeter) / 2, (SKETCH_H - depth * unitsPerMeter) / 2];
  return { widthMeters, unitsPerMeter, corner };
}

export function onCanvas({ unitsPerMeter, corner }: PlanFrame, [x, y]: Point): Point {
  return [round(corner[0] + x * unitsPerMeter), round(corner[1] + y * unitsPerMeter)];
}

export function cornersOf(frame: PlanFrame, { x, y, width, depth }: MetreRect): Point[] {
  return [
    onCanvas(frame, [x, y]),
    onCanvas(frame, [x + width, y]),
    onCanvas(frame, [x + width, y + depth]),
    onCanvas(frame, [x, y + depth]),
  ];
}
