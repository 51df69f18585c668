import { isRec } from "./storedValues";

/** Whether two values would be the same in a file, where a field without a value is left out. */
export function isSame(a: unknown, b: unknown): boolean {
  if (a === b) return true;
  if (Array.isArray(a) && Array.isArray(b)) return a.length === b.length && a.every((item, i) => isSame(item, b[i]));
  if (!isRec(a) || !isRec(b)) return false;
  for (const key in a) if (!isSame(a[key], b[key])) return false;
  for (const key in b) if (b[key] !== undefined && !(key in a)) return false;
  return true;
}

/** A change that changed nothing gives back the very same value: callers compare by identity. */
export function keepIfSame<T>(before: T, after: T): T {
  return isSame(before, after) ? before : after;
}
