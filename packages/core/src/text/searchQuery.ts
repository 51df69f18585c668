import { cutTo } from "./cleanLine";
import { foldText } from "./foldText";

/** What the author looks for, folded: words that may stand anywhere, and phrases whose words follow one another. */
export interface SearchQuery {
  readonly phrases: readonly (readonly string[])[];
  readonly words: readonly string[];
}

export interface TextRange {
  readonly from: number;
  readonly to: number;
}

/** Whoever pastes a page finds it by its beginning. */
const MAX_LENGTH = 300;

/** Any quotation mark opens a phrase and any closes it: authors mix them as their keyboard does. */
export function parseQuery(input: string): SearchQuery {
  const phrases: (readonly string[])[] = [];
  const rest = startOf(input).replace(QUOTED, (_, quoted: string) => {
    const words = wordsIn(quoted);
    if (words.length > 0) phrases.push(words);
    return " ";
  });
  return { phrases, words: wordsIn(rest) };
}

function startOf(input: string): string {
  return input.length > MAX_LENGTH ? cutTo(input, MAX_LENGTH).replace(/[\p{L}\p{N}]+$/u, "") : input;
}

function wordsIn(text: string): readonly string[] {
  return foldText(text).match(/[\p{L}\p{N}]+/gu) ?? [];
}

const QUOTED = /["“”«»]([^"“”«»]*)["“”«»]/g;
