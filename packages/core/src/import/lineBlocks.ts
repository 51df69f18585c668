import { withWholeWords } from "./wholeWords";

/** The lines of a text, trimmed, in blocks that blank lines part. */
export function lineBlocks(text: string): readonly Lines[] {
  return blocksOf(text).map(trimmed);
}

/** Of a text from elsewhere, with its blank ones. Those that were cut at a fixed width are put together, each paragraph in one. */
export function linesOfText(text: string): readonly string[] {
  const plain = (each: string) => withoutUnderlines(withPlainLineEnds(each));
  return wholeParagraphs(plain(text)) ?? withWholeWords(plain(text.replaceAll("\f", "\n")), false).split("\n");
}

/** Signs as long as the title above them are only its ornament. Below a sentence they part two scenes. */
function withoutUnderlines(text: string): string {
  return text.replace(UNDERLINED, (both: string, title: string, signs: string) => {
    const isTitle = Math.abs(title.trim().length - signs.length) <= 2 && !SENTENCE_END.test(title.trim());
    return isTitle ? title : both;
  });
}

/** Word, web pages, printers and MS-DOS have signs of their own for the end of a line, a page or a file. */
export function withPlainLineEnds(text: string): string {
  return text
    .replace(/\r\n?/g, "\n")
    .replace(/\n?\f\n?(?=[^\S\f]*\p{Ll})|[\v\u2028\x1a]/gu, "\n") // a sentence may go on over the page
    .replace(/[\f\u2029]/g, "\n\n");
}

/**
 * Whether the lines were cut at a fixed width, as old editors did and some converters still do. Then a line end means nothing.
 * Judged once for a whole file: a single paragraph has too few lines to tell.
 */
export function looksHardWrapped(blocks: readonly Lines[]): boolean {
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

/** Those of a text whose lines were cut at a fixed width; null where the line ends are the author's own. */
function wholeParagraphs(text: string): readonly string[] | null {
  const blocks = blocksOf(text);
  const cut = [partAtIndents(blocks), blocks].find((each) => looksHardWrapped(each.map(trimmed)));
  if (!cut) return null;
  const width = widthOf(cut);
  const paragraphs = cut.flatMap((lines) => partAfter(lines, (line, next) => endsParagraph(line, next, width)));
  return withWholeWords(paragraphs.map((lines) => withCuts(lines, width)).join("\n\n"), true)
    .split("\n\n")
    .map((paragraph) => paragraph.replaceAll("\n", " "));
}

type Lines = readonly string[];

interface Width {
  /** The most that a line has. */
  readonly letters: number;
  /** A line took all words that it had room for. Not so where letters are of different widths. */
  readonly isFilled: boolean;
}

function blocksOf(text: string): readonly Lines[] {
  return text
    .split(/\n\s*\n/)
    .map((block) => block.split("\n").flatMap((line) => line.trimEnd() || []))
    .filter((lines) => lines.length > 0);
}

function trimmed(lines: Lines): Lines {
  return lines.map((line) => line.trim());
}

/** Old novels have no blank lines: the first line of each paragraph is set in. In lists it is the others. */
function partAtIndents(blocks: readonly Lines[]): readonly Lines[] {
  const parted = blocks.map((lines) => {
    const margin = lines.reduce((least, line) => Math.min(least, indentOf(line)), Infinity);
    return partAfter(lines, (_, next) => indentOf(next) > margin);
  });
  const ends = parted.flatMap((paragraphs) => paragraphs.slice(0, -1).map((lines) => lines.at(-1) ?? ""));
  return ends.filter((line) => /[.!?…:][»”"’)—-]*\s*$/.test(line)).length > ends.length / 2 ? parted.flat() : blocks;
}

function indentOf(line: string): number {
  return line.search(/\S/);
}

function partAfter(lines: Lines, isLast: (line: string, next: string) => boolean): readonly Lines[] {
  const starts = lines.flatMap((line, i) => (i === 0 || isLast(lines[i - 1] ?? "", line) ? [i] : []));
  return starts.map((start, i) => lines.slice(start, starts[i + 1]));
}

function widthOf(blocks: readonly Lines[]): Width {
  const pairs = blocks.flatMap((lines) => lines.slice(1).map((next, i) => [lines[i] ?? "", next] as const));
  const lengths = pairs.map(([line]) => line.length).sort((a, b) => a - b);
  const letters = lengths.at(-1 - Math.floor(lengths.length / 50)) ?? 0; // a few odd ones are longer
  const running = pairs.filter(([line]) => !SENTENCE_END.test(line));
  const early = running.filter(([line, next]) => hasRoom(line, next, letters));
  return { letters, isFilled: early.length <= running.length / 20 };
}

/** One may end without a blank line below it: in a line that has room for more, or with a sentence before a speech. */
function endsParagraph(line: string, next: string, { letters, isFilled }: Width): boolean {
  const endsSentence = SENTENCE_END.test(line);
  if (endsSentence && /^\s*[—–-]\s?[\p{Lu}¿¡]/u.test(next)) return true;
  if (!isFilled) return endsSentence && line.length < letters * 0.8;
  return hasRoom(line, next, letters) && (endsSentence || !/^\s*\p{Ll}/u.test(next));
}

/** A line that had room for the next word was not cut, as in a verse: a hyphen there divides nothing. */
function withCuts(lines: Lines, { letters, isFilled }: Width): string {
  const isCut = (line: string, next: string) => !isFilled || !hasRoom(line, next, letters);
  return partAfter(lines, isCut)
    .map((piece) => trimmed(piece).join(" "))
    .join("\n");
}

function hasRoom(line: string, next: string, letters: number): boolean {
  return line.length + 1 + next.trimStart().search(/\s|$/) <= letters;
}

/** A line alone, and one of signs right below it. */
const UNDERLINED = /(?<=^|\n[ \t]*\n)(.+)\n[ \t]*(([-=~_])\3{4,})[ \t]*(?=\n|$)/g;

const SENTENCE_END = /[.!?…][»”"’)—]*$/;
