import { SYNONYM_LINES } from "./synonymLines";
import type { WordContext } from "./wordContext";

export type WordKind = keyof typeof SYNONYM_LINES;

export interface SynonymEntry extends WordContext {
  readonly word: string;
  readonly kind: WordKind;
  /** Whether the synonyms take a pronoun as the word does: «se acercó», «se aproximó». */
  readonly isReflexive: boolean;
  /** Whether they lead to another verb as the word does: «empezó a llover», «comenzó a llover». */
  readonly takesVerb: boolean;
  /** The best first. */
  readonly synonyms: readonly Synonym[];
}

export interface Synonym {
  readonly text: string;
  readonly isLiterary: boolean;
}

/**
 * What stands before and after a word when its line doesn't say. A noun without an article is mostly part of an
 * expression, and before an adjective «profundamente» says how much, not how.
 */
const USUAL_PLACES: Readonly<Record<WordKind, readonly [before: string, after: string]>> = {
  verb: ["", ""],
  adjective: ["nombre estar", ""],
  noun: ["artículo", ""],
  manner: ["", ". enlace"],
  other: ["", ""],
};

/** From a word to its entries, one for each kind of place in which it has synonyms. */
export const SYNONYMS: ReadonlyMap<string, readonly SynonymEntry[]> = entriesByWord();

function entriesByWord(): Map<string, SynonymEntry[]> {
  const entries = new Map<string, SynonymEntry[]>();
  for (const kind of Object.keys(SYNONYM_LINES) as WordKind[]) {
    for (const line of SYNONYM_LINES[kind].trim().split("\n")) {
      const entry = entryFrom(line, kind);
      entries.set(entry.word, [...(entries.get(entry.word) ?? []), entry]);
    }
  }
  return entries;
}

function entryFrom(line: string, kind: WordKind): SynonymEntry {
  const [usuallyBefore, usuallyAfter] = USUAL_PLACES[kind];
  const [, word = "", se, before = "", after = "", synonyms = ""] =
    /^(\p{L}+)(\(se\))?(?: < (.+?))?(?: > (.+?))?: (.+)$/u.exec(line) ?? [];
  return {
    word,
    kind,
    isReflexive: se !== undefined,
    takesVerb: after.includes("hacer"),
    synonyms: synonyms.split(", ").map((text) => ({ text: text.replace("*", ""), isLiterary: text.endsWith("*") })),
    before: orUsual(before, usuallyBefore),
    after: orUsual(after, usuallyAfter),
  };
}

/** A side that only forbids some words still has its usual ones. */
function orUsual(side: string, usual: string): string {
  return /(?:^| )[^-]/.test(side) ? side : `${side} ${usual}`;
}
