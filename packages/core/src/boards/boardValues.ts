import { cutTo, onOneLine } from "../text/cleanLine";

// What a board file holds is read through these rules.
// Whatever doesn't fit becomes an empty text or a zero, never an error.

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

export function isRec(value: unknown): value is Readonly<Record<string, unknown>> {
  return typeof value === "object" && value !== null && !Array.isArray(value);
}
