import { cutTo, onOneLine } from "../text/cleanLine";

// What a project's files hold is read through these rules.
// Whatever doesn't fit becomes an empty text or a zero, never an error.

export type Fields = Readonly<Record<string, unknown>>;

/** A thing before its fields were checked. */
export type Loose<T> = { readonly [Key in keyof T]?: unknown };

export type Test = (value: unknown) => boolean;

export function isRec(value: unknown): value is Fields {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}

export function isText(value: unknown): value is string {
  return typeof value === "string";
}

export function isTextList(value: unknown): value is readonly string[] {
  return Array.isArray(value) && value.every(isText);
}

/** A test for a field that may be missing. */
export function orAbsent(test: Test): Test {
  return (value) => value === undefined || test(value);
}

export function fieldsOf(raw: unknown): Fields {
  return isRec(raw) ? raw : {};
}

export function listOf(raw: unknown): readonly unknown[] {
  return Array.isArray(raw) ? raw : [];
}

export function clean(value: unknown, max = 120): string {
  return typeof value === "string" ? cutTo(onOneLine(value).trim(), max) : "";
}

/** A number stored as a text is no number. */
export function isFiniteNumber(value: unknown): value is number {
  return typeof value === "number" && Number.isFinite(value);
}

export function finite(value: unknown): number {
  return isFiniteNumber(value) ? value : 0;
}

export function clamp01(value: unknown): number {
  return Math.min(Math.max(finite(value), 0), 1);
}

/** The id of a scene, ficha or map that a thing leads to. */
export function link(value: unknown, max = Number.POSITIVE_INFINITY): string | undefined {
  return typeof value === "string" && value !== "" ? value.slice(0, max) : undefined;
}

/** A patch without the fields that it leaves open. */
export function given<Patch extends object>(patch: Patch): Partial<Patch> {
  return Object.fromEntries(Object.entries(patch).filter(([, value]) => value !== undefined)) as Partial<Patch>;
}
