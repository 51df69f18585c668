import { type Fields, isRec, listOf } from "./storedValues";

export type ReadItem<T> = (entry: Fields, id: string) => T | null;

/**
 * Reads a stored list of things with ids.
 * The first entries that are whole and have an id of their own win; a refused entry leaves its id free for a later one.
 */
export function readItems<T>(raw: unknown, limit: number, takenIds: Set<string>, read: ReadItem<T>): T[] {
  const items: T[] = [];
  for (const entry of listOf(raw)) {
    if (items.length === limit) break;
    if (!isRec(entry) || typeof entry.id !== "string" || entry.id === "" || takenIds.has(entry.id)) continue;
    const item = read(entry, entry.id);
    if (!item) continue;
    takenIds.add(entry.id);
    items.push(item);
  }
  return items;
}
