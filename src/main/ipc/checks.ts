import { isTextUpTo, type ReplaceRequest } from "@marlevo/core";

/** What the page sends is tested again here; a label says in the author's words what was expected. */
export function expectString(value: unknown, label: string): string {
  if (typeof value !== "string") throw new TypeError(`${label}: se esperaba un texto`);
  return value;
}

/** Makes sure that a record arrives. Whether it is a sound `T` is for the service to test. */
export function expectObject<T extends object>(value: unknown, label: string): T {
  if (typeof value !== "object" || value === null) throw new TypeError(`${label}: se esperaba un registro`);
  return value as T;
}

export function expectRev(value: unknown): number {
  if (!Number.isInteger(value) || (value as number) < 0) throw new TypeError("Revisión inválida");
  return value as number;
}

/** A clean copy: nothing but the fields of a request goes on. */
export function expectReplace(value: unknown): ReplaceRequest {
  const { find, replaceWith, matchCase, wholeWord, italic } = expectObject<Record<string, unknown>>(value, "Búsqueda");
  if (
    !isTextUpTo(200, find) ||
    find === "" ||
    !isTextUpTo(200, replaceWith) ||
    typeof matchCase !== "boolean" ||
    typeof wholeWord !== "boolean" ||
    !(italic === undefined || typeof italic === "boolean")
  ) {
    throw new TypeError("Búsqueda inválida");
  }
  return { find, replaceWith, matchCase, wholeWord, ...(italic && { italic }) };
}

export function isListOf<T>(
  value: unknown,
  maxLength: number,
  isItem: (item: unknown) => item is T,
): value is readonly T[] {
  return Array.isArray(value) && value.length <= maxLength && value.every(isItem);
}
