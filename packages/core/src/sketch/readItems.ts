import { isFiniteNumber, isRec } from "../boards/boardValues";
import { cleanPoints, type Point } from "./canvas";

type Entry = Readonly<Record<string, unknown>>;
type ReadItem<T> = (entry: Entry, id: string) => T | null;

/**
 * Reads a stored list of a drawn map or floor plan.
 * The first entries that are whole and have an id of their own win; a refused entry leaves its id free for a later one.
 */
export function readItems<T>(raw: unknown, limit: number, takenIds: Set<string>, read: ReadItem<T>): T[] {
  const entries: readonly unknown[] = Array.isArray(raw) ? raw : [];
  const items: T[] = [];
  for (const entry of entries) {
    if (items.length === limit) break;
    if (!isRec(entry) || typeof entry.id !== "string" || entry.id === "" || takenIds.has(entry.id)) continue;
    const item = read(entry, entry.id);
    if (!item) continue;
    takenIds.add(entry.id);
    items.push(item);
  }
  return items;
}

/** For things with one position. */
export function placed<T>(fix: (entry: Entry, id: string, x: number, y: number) => T | null): ReadItem<T> {
  return (entry, id) => {
    const { x, y } = entry;
    return isFiniteNumber(x) && isFiniteNumber(y) ? fix(entry, id, x, y) : null;
  };
}

/** For things made of points. */
export function outlined<T>(
  fix: (entry: Entry, id: string, points: readonly Point[]) => T,
  least: number,
  most: number,
): ReadItem<T> {
  return (entry, id) => {
    const points = cleanPoints(entry.points, most);
    return points.length < least ? null : fix(entry, id, points);
  };
}
