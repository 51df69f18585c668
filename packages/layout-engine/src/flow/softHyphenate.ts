import type { ParagraphStyle } from "@marlevo/core";
import hyphen from "hyphen/es";

export const SOFT_HYPHEN = "\u00AD";
/** Where a line may end without a hyphen. Alone it keeps the line of a paragraph that the author left empty. */
export const NO_WIDTH = "\u200B";

/** Letters; what is absent is as the Spanish academy has it. */
export interface HyphenOptions {
  /** The shortest word that may part. */
  readonly minWord?: number;
  /** The fewest letters before a hyphen, and after it. */
  readonly minLeft?: number;
  readonly minRight?: number;
  /** Whether words all in capitals may part. */
  readonly allowCaps?: boolean;
}

export function hyphenOptionsOf(style: ParagraphStyle): HyphenOptions {
  const { hyphenMinWord, hyphenMinBefore, hyphenMinAfter, hyphenCaps } = style;
  return {
    ...(hyphenMinWord !== undefined && { minWord: hyphenMinWord }),
    ...(hyphenMinBefore !== undefined && { minLeft: hyphenMinBefore }),
    ...(hyphenMinAfter !== undefined && { minRight: hyphenMinAfter }),
    ...(hyphenCaps && { allowCaps: true }),
  };
}

/**
 * A paragraph with a soft hyphen wherever a word may part, and `NO_WIDTH` where a long address may. Nothing else is changed.
 * A word with a capital may be a name, and names stay whole.
 * So does the last word, for a line that holds only the end of a word looks like a mistake.
 */
export function softHyphenate(text: string, options: HyphenOptions = {}): string {
  const lastWordAt = startOfLastWord(text);
  const withHyphens = (word: string, at: number) => (at === lastWordAt ? word : hyphenateWord(word, options));
  if (!ADDRESS.test(text)) return text.replace(WORDS, withHyphens);
  return text.replace(/\S+/g, (whole, start: number) => {
    if (!ADDRESS.test(whole)) return whole.replace(WORDS, (word, at: number) => withHyphens(word, start + at));
    return whole.length < LONG_ADDRESS ? whole : whole.replace(ADDRESS_PARTS, NO_WIDTH);
  });
}

/** The text as its author wrote it. */
export function withoutPartings(text: string): string {
  return text.replaceAll(SOFT_HYPHEN, "").replaceAll(NO_WIDTH, "");
}

/** Of a page or of a letter box. With a hyphen in it, it would be another one. */
const ADDRESS = /@|:\/\/|\w\.[a-z]/;
/** Half a line of most books. Whole, it would tear the line before it apart. */
const LONG_ADDRESS = 32;
/** Behind its signs, but before a point or a hyphen, which would seem to end a sentence or to part a word. */
const ADDRESS_PARTS = /(?<=[/?&=_@#])(?=[\p{L}\d])|(?<=[\p{L}\d])(?=[.-][\p{L}\d])/gu;

const WORDS = /[\p{L}\p{M}]+/gu;
const LETTER = /[\p{L}\p{M}]/u;
const ALL_CAPITALS = /^\p{Lu}+$/u;

function startOfLastWord(text: string): number {
  let start = text.length;
  while (start > 0 && !LETTER.test(text.charAt(start - 1))) start--;
  while (start > 0 && LETTER.test(text.charAt(start - 1))) start--;
  return start;
}

function hyphenateWord(word: string, { minWord = 5, minLeft = 2, minRight = 2, allowCaps }: HyphenOptions): string {
  if (word.length < minWord) return word;
  if (word !== word.toLowerCase() && !(allowCaps && ALL_CAPITALS.test(word))) return word;
  let start = 0;
  let parted = "";
  for (const at of breaksOf(word.toLowerCase())) {
    if (at < minLeft || word.length - at < minRight) continue;
    parted += word.slice(start, at) + SOFT_HYPHEN;
    start = at;
  }
  return parted + word.slice(start);
}

/** A book has few different words, and each is looked up thousands of times. */
const knownBreaks = new Map<string, readonly number[]>();

function breaksOf(word: string): readonly number[] {
  const known = knownBreaks.get(word);
  if (known) return known;
  let end = 0;
  const syllables = hyphen.hyphenateSync(word, { minWordLength: 1 }).split(SOFT_HYPHEN);
  const breaks = syllables.slice(0, -1).map((syllable) => {
    end += syllable.length;
    return end;
  });
  knownBreaks.set(word, breaks);
  return breaks;
}
