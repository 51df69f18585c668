import type { LangIssue } from "./langIssue";
import { stem } from "./stem";
import { STOPWORDS } from "./stopwords";
import type { WordToken } from "./tokenize";

/** Words of one stem that stand at most `window` words apart. Every word between them counts. */
export function repeated(tokens: readonly WordToken[], window: number): LangIssue[] {
  const lastPlaces = new Map<string, number>();
  const flagged = new Set<number>();
  tokens.forEach(({ folded, proper }, index) => {
    if (proper || folded.length < 4 || STOPWORDS.has(folded)) return;
    const key = stem(folded);
    const before = lastPlaces.get(key);
    const isNear = before !== undefined && index - before <= window;
    if (isNear && !isSetPhrase(tokens.slice(before, index + 1))) flagged.add(before).add(index);
    lastPlaces.set(key, index);
  });
  return tokens
    .filter((_, index) => flagged.has(index))
    .map(({ from, to, word }) => ({ kind: "repeated", from, to, detail: word }));
}

/** «Poco a poco», «noche tras noche»: the repetition is the expression. */
function isSetPhrase(words: readonly WordToken[]): boolean {
  const [first, joint, last] = words;
  return words.length === 3 && first?.folded === last?.folded && /^(?:a|tras|por|en|con)$/.test(joint?.folded ?? "");
}
