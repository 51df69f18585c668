import { foldPreservingLength, foldText } from "./foldText";

/** What the author looks for, folded: words that may stand anywhere, and phrases whose words follow one another. */
export interface SearchQuery {
  readonly phrases: readonly (readonly string[])[];
  readonly words: readonly string[];
}

export interface TextRange {
  readonly from: number;
  readonly to: number;
}

/** Any quotation mark opens a phrase and any closes it: authors mix them as their keyboard does. */
export function parseQuery(input: string, fold = foldText): SearchQuery {
  const phrases: (readonly string[])[] = [];
  const rest = input.replace(QUOTED, (_, quoted: string) => {
    const words = wordsIn(fold(quoted));
    if (words.length > 0) phrases.push(words);
    return " ";
  });
  return { phrases, words: wordsIn(fold(rest)) };
}

/** The earliest place where a phrase or a word of the query stands, also inside a longer word. */
export function findFirstMatch(text: string, input: string): TextRange | null {
  const { phrases, words } = parseQuery(input);
  const folded = foldPreservingLength(text);
  return [...phrases.map((phrase) => phrase.join(" ")), ...words]
    .map((needle) => ({ from: folded.indexOf(needle), length: needle.length }))
    .filter(({ from }) => from >= 0)
    .reduce<TextRange | null>(
      (first, { from, length }) => (first && first.from <= from ? first : { from, to: from + length }),
      null,
    );
}

function wordsIn(text: string): readonly string[] {
  return text.match(/[\p{L}\p{N}]+/gu) ?? [];
}

const QUOTED = /["“”«»]([^"“”«»]*)["“”«»]/g;
