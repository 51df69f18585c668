import type { GlossaryEntry } from "../glossary/glossaryEntry";
import { similarEntries } from "../glossary/similarEntries";
import { foldText } from "../text/foldText";
import type { NameIssue } from "./langIssue";
import { STOPWORDS } from "./stopwords";

/** The right spelling of each word looked up so far, or null for a word that needs none. Holds for one list of entries. */
export type NameCache = Map<string, string | null>;

/** Capitalised words that come close to a name of the glossary and are written otherwise. */
export function findNameVariants(
  text: string,
  entries: readonly GlossaryEntry[],
  ignored: ReadonlySet<string> = new Set(),
  cache: NameCache = new Map(),
): NameIssue[] {
  return [...text.matchAll(NAME)].flatMap(({ 0: found, index: from }) => {
    if (!isUpper(found) || [...found].length < 4 || ignored.has(found)) return [];
    let expected = cache.get(found);
    if (expected === undefined) {
      expected = expectedName(found, entries);
      cache.set(found, expected);
    }
    return expected === null ? [] : [{ from, to: from + found.length, found, expected }];
  });
}

export function wordsOfNames(names: readonly string[]): readonly string[] {
  return names.flatMap((name) => name.match(NAME) ?? []);
}

// Accents may be characters of their own, and a name may hold an apostrophe or a hyphen, but not end in one.
const NAME = /\p{L}(?:[\p{L}\p{M}'’-]*[\p{L}\p{M}])?/gu;

function expectedName(word: string, entries: readonly GlossaryEntry[]): string | null {
  if (STOPWORDS.has(foldText(word))) return null; // «Pero» opens too many sentences to be a slip for «Pedro»
  const matches = similarEntries(entries, word, 4);
  if (matches.some(({ kind, matched }) => kind === "same" || matched.toUpperCase() === word)) return null;
  return matches.find(({ matched }) => isUpper(matched))?.matched ?? null;
}

function isUpper(word: string): boolean {
  const first = String.fromCodePoint(word.codePointAt(0) ?? 0);
  return first === first.toUpperCase() && first !== first.toLowerCase();
}
