import { type Point, round, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import type { MetreRect } from "./furnisher";

/** How a building in metres lies in the middle of the canvas, with ground all around. */
export interface PlanFrame {
  readonly widthMeters: number;
  readonly unitsPerMeter: number;
  /** The north-west corner of the building. */
  readonly corner: Point;
}

export function frameFor(width: number, depth: number): PlanFrame {
  const needed = 1.7 * Math.max(width, (depth * SKETCH_W) / SKETCH_H);
  const widthMeters = Math.max(12, Math.ceil(needed / 5) * 5);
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
