import type { LangIssue } from "./langIssue";
import type { WordToken } from "./tokenize";

/** Adverbs ending in -mente. */
export function adverbs(tokens: readonly WordToken[]): LangIssue[] {
  return tokens
    .filter(({ folded }) => folded.length >= 8 && folded.endsWith("mente") && !NO_ADVERBS.has(folded))
    .map(({ from, to, word }) => ({ kind: "adverb", from, to, detail: word }));
}

/** Adjectives, and verbs in -mentar: «que lo experimente». */
const NO_ADVERBS = new Set(
  `clemente vehemente inclemente deprimente eximente
  alimente argumente atormente complemente cumplimente documente escarmente experimente fermente fragmente fundamente
  implemente incremente parlamente reglamente`.split(/\s+/),
);
