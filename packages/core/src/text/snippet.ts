import type { TextRange } from "./searchQuery";

const CONTEXT = 40;

/** A match with some text on either side. U+0001 and U+0002 mark it, so a snippet never needs to be read as markup. */
export function snippetAround(line: string, { from, to }: TextRange): string {
  const start = Math.max(0, from - CONTEXT);
  const end = to + CONTEXT;
  const before = `${start > 0 ? "…" : ""}${line.slice(start, from)}`;
  const after = `${line.slice(to, end)}${end < line.length ? "…" : ""}`;
  return `${before}\u0001${line.slice(from, to)}\u0002${after}`;
}
