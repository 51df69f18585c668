export { formatDecimal as decimal } from "@marlevo/core";

/** What an author typed, with a comma or a point. undefined when it is no number. */
export function readDecimal(text: string): number | undefined {
  const plain = text.trim().replace(",", ".");
  return /^-?\d*\.?\d+$|^-?\d+\.$/.test(plain) ? Number(plain) : undefined;
}
