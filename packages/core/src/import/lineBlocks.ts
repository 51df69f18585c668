/** The lines of a text, trimmed, in blocks that blank lines part. */
export function lineBlocks(text: string): readonly (readonly string[])[] {
  return text
    .replace(/\r\n?/g, "\n")
    .split(/\n\s*\n/)
    .map((block) => block.split("\n").flatMap((line) => line.trim() || []))
    .filter((lines) => lines.length > 0);
}

/** Of a text that is pasted, as they are unless they were cut at a fixed width. */
export function linesOfText(text: string): readonly string[] {
  const blocks = lineBlocks(text);
  return looksHardWrapped(blocks) ? blocks.flatMap(joinLines) : text.split(LINE_END);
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
  const next = blocks.flatMap((lines) => lines.slice(1));
  if (next.filter((line) => /^\p{Lu}/u.test(line)).length > next.length / 2) return false; // as those of a list
  // In a whole novel some lines are odd, as those of its verses.
  const odd = Math.floor(wide.length / 20);
  return (wide.at(-1 - odd) ?? 0) - (wide[odd] ?? 0) <= 30;
}

/**
 * The paragraphs of a block whose lines were cut at a fixed width. One may end without a blank line below it: with a sentence, in
 * a line that has room for more or before a speech.
 */
export function joinLines(lines: readonly string[]): readonly string[] {
  const width = lines.reduce((widest, { length }) => Math.max(widest, length), 0);
  const joined = lines.map((line, i) => {
    const next = lines[i + 1] ?? "";
    if (SENTENCE_END.test(line) && (line.length < width * 0.8 || /^[—–-]\s?[\p{Lu}¿¡]/u.test(next))) return `${line}\n`;
    return /\p{L}-$/u.test(line) && /^\p{Ll}/u.test(next) ? line.slice(0, -1) : `${line} `;
  });
  return joined.join("").trim().split("\n");
}

/** Word and web pages have signs of their own for a line that ends inside a paragraph or a page. */
const LINE_END = /\r\n?|[\n\v\f\u2028\u2029]/;
const SENTENCE_END = /[.!?…][»”"’)—]*$/;
