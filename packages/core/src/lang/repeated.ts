import type { LangIssue } from "./langIssue";
import { stem } from "./stem";
import { STOPWORDS } from "./stopwords";
import type { WordToken } from "./tokenize";

/** Words of one stem that stand at most `window` words apart. Every word between them counts. */
export function repeated(tokens: readonly WordToken[], window: number): LangIssue[] {
  // Where a name opens a sentence, only its other places tell that it is one.
  const names = new Set(tokens.filter(({ proper }) => proper).map(({ word }) => word));
  const lastPlaces = new Map<string, number>();
  const flagged = new Set<number>();
  tokens.forEach(({ word, folded }, index) => {
    if (names.has(word) || folded.length < 4 || STOPWORDS.has(folded)) return;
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

/** «Poco a poco», «noche tras noche», «pase lo que pase»: the repetition is the expression. */
function isSetPhrase(words: readonly WordToken[]): boolean {
  const joint = words.slice(1, -1).map(({ folded }) => folded);
  return words[0]?.folded === words.at(-1)?.folded && /^(?:a|tras|por|en|con|lo que)$/.test(joint.join(" "));
}
