import type { ReadItem } from "../record/readItems";
import { type Fields, isFiniteNumber } from "../record/storedValues";
import { cleanPoints, type Point } from "./canvas";

// What drawn maps and floor plans hold is read only where it has a place on the sheet.

/** For things with one position. */
export function placed<T>(fix: (entry: Fields, id: string, x: number, y: number) => T | null): ReadItem<T> {
  return (entry, id) => {
    const { x, y } = entry;
    return isFiniteNumber(x) && isFiniteNumber(y) ? fix(entry, id, x, y) : null;
  };
}

/** For things made of points. */
export function outlined<T>(
  fix: (entry: Fields, id: string, points: readonly Point[]) => T,
  least: number,
  most: number,
): ReadItem<T> {
  return (entry, id) => {
    const points = cleanPoints(entry.points, most);
    return points.length < least ? null : fix(entry, id, points);
  };
}
