import { decodeTime, monotonicFactory, ulid } from "ulid";

const nextId = monotonicFactory();

/** Ids made one after another sort in that order, even within one millisecond. */
export function newId(): string {
  return nextId();
}

/** One that sorts behind this one, which may have been made while the clock was ahead. */
export function newIdAfter(id: string): string {
  const next = newId();
  return next > id ? next : ulid(decodeTime(id) + 1);
}

/** One as old as this one. With chances that fall the same way everywhere, every computer makes the same. */
export function newIdBeside(id: string, chance: () => number): string {
  return ulid(decodeTime(id), chance);
}

/** Ids become file and folder names, so this is also the guard against foreign paths. */
export function isId(value: unknown): value is string {
  return typeof value === "string" && ULID.test(value);
}

// The first digit stops at 7: the time part holds 48 bits, not 50.
const ULID = /^[0-7][0-9A-HJKMNP-TV-Z]{25}$/;
