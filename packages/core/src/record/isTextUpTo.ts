/**
 * Accepts strings of at most `length` UTF-16 units, the empty one included.
 */
export function isTextUpTo(length: number, value: unknown): value is string {
  return typeof value === "string" && value.length <= length;
}
