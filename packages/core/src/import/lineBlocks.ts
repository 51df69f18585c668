/** The lines of a text, trimmed, in blocks that blank lines part. */
export function lineBlocks(text: string): readonly (readonly string[])[] {
  return text
    .replace(/\r\n?/g, "\n")
    .split(/\n\s*\n/)
    .map((block) => block.split("\n").flatMap((line) => line.trim() || []))
    .filter((lines) => lines.length > 0);
}

/**
 * Whether the lines were cut at a fixed width, as old editors did and some converters still do. Then a line end means nothing.
 * Judged once for a whole file: a single paragraph has too few lines to tell.
 */
export function looksHardWrapped(blocks: readonly (readonly string[])[]): boolean {
  const inner = blocks.flatMap((lines) => lines.slice(0, -1));
  const wide = inner.flatMap(({ length }) => (length >= 40 && length <= 100 ? length : [])).sort((a, b) => a - b);
  if (inner.length < 3 || wide.length < inner.length * 0.8) return false;
  if (inner.filter((line) => SENTENCE_END.test(line)).length > inner.length / 2) return false; // as those of a dialogue
  // In a whole novel some lines are odd, as those of its verses.
  const odd = Math.floor(wide.length / 20);
  return (wide.at(-1 - odd) ?? 0) - (wide[odd] ?? 0) <= 30;
}

const SENTENCE_END = /[.!?…][»”"’)—]*$/;
