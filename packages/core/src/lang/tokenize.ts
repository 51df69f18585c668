import { foldPreservingLength } from "../text/foldText";

export interface WordToken {
  readonly word: string;
  readonly from: number;
  readonly to: number;
  /** Lower case without accents. */
  readonly folded: string;
  /** Capitalised inside a sentence, so most likely a name. */
  readonly proper: boolean;
}

export interface SentenceSpan {
  readonly from: number;
  readonly to: number;
  readonly tokens: readonly WordToken[];
}

/** The words of a paragraph: runs of letters. */
export function tokenize(text: string): WordToken[] {
  const folded = foldPreservingLength(text);
  return [...text.matchAll(/\p{L}+/gu)].map(({ 0: word, index: from }) => {
    const to = from + word.length;
    return {
      word,
      from,
      to,
      folded: folded.slice(from, to),
      proper: isCapitalised(word) && !startsSentence(text, from),
    };
  });
}

export function isCapitalised(word: string): boolean {
  return word.charAt(0) !== word.charAt(0).toLowerCase();
}

/** Sentences that hold at least one word. Colons and semicolons do not end one. */
export function sentences(text: string, tokens: readonly WordToken[]): SentenceSpan[] {
  const ends = [...text.matchAll(/[.!?…]+/g)].map((run) => run.index + run[0].length);
  const spans: SentenceSpan[] = [];
  let next = 0;
  for (const end of [...ends, text.length]) {
    const start = next;
    while ((tokens[next]?.to ?? Number.POSITIVE_INFINITY) <= end) next++;
    const inside = tokens.slice(start, next);
    const [first, last] = [inside[0], inside.at(-1)];
    if (first && last) spans.push({ from: first.from, to: last.to, tokens: inside });
  }
  return spans;
}

const SENTENCE_START = new Set('.!?¿¡—–«"“…:');

function startsSentence(text: string, from: number): boolean {
  let before = from - 1;
  while (before >= 0 && /\s/.test(text.charAt(before))) before--;
  return before < 0 || SENTENCE_START.has(text.charAt(before));
}
