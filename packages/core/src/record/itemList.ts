/*
 * Adds, changes and removes items in read-only lists, and sets one field of a record, always
 * leaving the input untouched.
 */
import { isSame } from "./isSame";

// Lists of things with ids. A change that changes nothing gives back the very same list: callers compare.

interface Item {
  readonly id: string;
}

export function append<T>(list: readonly T[], item: T, limit: number): readonly T[] {
  // A full list takes nothing more: with a limit of 3, a fourth item gives back the same three.
  return list.length < limit ? [...list, item] : list;
}

export function changeById<T extends Item>(list: readonly T[], id: string, change: (item: T) => T): readonly T[] {
  const index = list.findIndex((item) => item.id === id);
  const item = list[index];
  if (!item) return list;
  const changed = change(item);
  return isSame(changed, item) ? list : list.with(index, changed);
}

export function removeById<T extends Item>(list: readonly T[], id: string): readonly T[] {
  const rest = list.filter((item) => item.id !== id);
  return rest.length < list.length ? rest : list;
}

export function withField<T, Key extends keyof T>(record: T, key: Key, value: T[Key]): T {
  // Compares by identity, unlike `changeById`, so an equal but newly built array still makes a new
  // record.
  return record[key] === value ? record : { ...record, [key]: value };
}
