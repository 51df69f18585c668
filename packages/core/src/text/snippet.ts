import type { TextRange } from "./searchQuery";

const CONTEXT = 40;

/** A match with some text on either side. U+0001 and U+0002 mark it, so a snippet never needs to be read as markup. */
export function snippetAround(line: string, { from, to }: TextRange): string {
  const start = Math.max(0, from - CONTEXT);
  const end = to + CONTEXT;
  // Whole words only, as far as there is a gap between them.
  const before = start > 0 ? `…${line.slice(start, from).replace(/^\S*\s+/, "")}` : line.slice(0, from);
  const after = end < line.length ? `${line.slice(to, end).replace(/\s+\S*$/, "")}…` : line.slice(to);
  return `${before}\u0001${line.slice(from, to)}\u0002${after}`;
}
