import { ENDINGS, endingsOf, type Tense, VERB_CLASSES } from "./conjugate";
import { SYNONYMS } from "./synonyms";

export interface VerbFormMatch {
  readonly inf: string;
  readonly tense: Tense;
  /** The person, from 0, «yo», to 5, «ellos». */
  readonly index: number;
}

/** Which form of which verb with synonyms a word is. Only regular forms are known: «vuelve» is not. */
export function verbForm(word: string): VerbFormMatch | null {
  for (const { ending, verbClass, tense, index } of KNOWN_ENDINGS) {
    if (word.length < ending.length + 2 || !word.endsWith(ending)) continue;
    const inf = word.slice(0, -ending.length) + verbClass;
    if (SYNONYMS.get(inf)?.[0]?.kind === "verb") return { inf, tense, index };
  }
  return null;
}

const KNOWN_ENDINGS = (Object.keys(ENDINGS) as Tense[]).flatMap((tense) =>
  VERB_CLASSES.flatMap((verbClass) =>
    endingsOf(tense, verbClass)
      .map((ending, index) => ({ ending, verbClass, tense, index }))
      .sort((a, b) => b.ending.length - a.ending.length),
  ),
);
