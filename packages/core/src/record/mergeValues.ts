import { isSame } from "./isSame";
import { type Fields, fieldsOf, isRec, listOf } from "./storedValues";

/**
 * One value out of two that were made from the same `base`. What one side alone changed holds. Where both did, records and
 * lists are merged piece by piece, and of anything else the later one stays.
 */
export function mergeValues(base: unknown, later: unknown, earlier: unknown): unknown {
  if (isSame(later, base)) return earlier;
  if (isSame(earlier, base)) return later;
  if (Array.isArray(later) && Array.isArray(earlier)) return mergeLists(listOf(base), later, earlier);
  if (isRec(later) && isRec(earlier)) return mergeFields(fieldsOf(base), later, earlier);
  return later;
}

export function mergeFields<T extends object>(base: Partial<T>, later: T, earlier: T): T {
  const [old, mine, other] = [base, later, earlier] as [Fields, Fields, Fields];
  const merged = Object.keys({ ...mine, ...other }).map((name) => [
    name,
    mergeValues(old[name], mine[name], other[name]),
  ]);
  return Object.fromEntries(merged.filter(([, value]) => value !== undefined));
}

/** An item that one side took out is gone, unless the other has changed it since. */
function mergeLists(base: readonly unknown[], later: readonly unknown[], earlier: readonly unknown[]): unknown[] {
  const [before, here, there] = [byKey(base), byKey(later), byKey(earlier)];
  const isNew = (key: unknown, item: unknown) => !before.has(key) || !isSame(item, before.get(key));
  const kept = Array.from(here).flatMap(([key, item]) => {
    if (there.has(key)) return [mergeValues(before.get(key), item, there.get(key))];
    return isNew(key, item) ? [item] : [];
  });
  const added = Array.from(there).flatMap(([key, item]) => (!here.has(key) && isNew(key, item) ? [item] : []));
  return [...kept, ...added];
}

function byKey(items: readonly unknown[]): ReadonlyMap<unknown, unknown> {
  return new Map(items.map((item) => [isRec(item) ? (item.id ?? JSON.stringify(item)) : item, item]));
}
