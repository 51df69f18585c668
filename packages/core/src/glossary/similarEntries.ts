import { remembered } from "../record/remembered";
import { compareNames } from "../text/compareTexts";
import { cleanTerm, glossaryKey } from "./cleanTerm";
import type { GlossaryEntry } from "./glossaryEntry";
import { formsOf, liveEntries } from "./liveEntries";

/** An entry that is the word, or looks like it. */
export interface GlossaryMatch {
  readonly entry: GlossaryEntry;
  /** "accents": the same word but for capitals, accents or spaces. "similar": it may be a slip of the pen. */
  readonly kind: "same" | "accents" | "similar";
  /** The form of the entry that matched, as the author wrote it. */
  readonly matched: string;
}

/** The entries closest to a word, best first. */
export function similarEntries(entries: readonly GlossaryEntry[], term: string, limit = 5): GlossaryMatch[] {
  const word = spellingOf(term);
  if (!word.key) return [];
  const finds: Find[] = [];
  for (const { entry, forms } of spellingsOf(entries)) {
    let best: Find | null = null;
    for (const form of forms) {
      const rank = rankOf(form, word);
      if (rank < (best?.rank ?? NOT_ALIKE)) best = { entry, matched: form.written, rank };
    }
    if (best) finds.push(best);
  }
  return finds
    .sort((a, b) => a.rank - b.rank || compareNames(a.entry.term, b.entry.term))
    .slice(0, limit)
    .map(({ entry, matched, rank }) => ({ entry, kind: KINDS[rank] ?? "similar", matched }));
}

/** The lower the rank, the closer the form. */
interface Find {
  readonly entry: GlossaryEntry;
  readonly matched: string;
  readonly rank: number;
}

interface Spelling {
  readonly written: string;
  readonly clean: string;
  readonly key: string;
  readonly letters: readonly string[];
  /** Which letters occur, one bit each. */
  readonly letterBits: number;
  readonly looseKey: string;
}

const KINDS = ["same", "accents"] as const;
const NOT_ALIKE = Number.POSITIVE_INFINITY;

/** A misspelt name is looked up against every form of the glossary, so their keys are made once. */
const spellingsOf = remembered((entries: readonly GlossaryEntry[]) =>
  liveEntries(entries).map((entry) => ({
    entry,
    forms: formsOf(entry)
      .map(spellingOf)
      .filter(({ key }) => key !== ""),
  })),
);

function spellingOf(written: string): Spelling {
  const key = glossaryKey(written);
  const letters = [...key];
  const letterBits = letters.reduce((bits, letter) => bits | (1 << letter.charCodeAt(0)), 0); // the shift wraps at 32
  return { written, clean: cleanTerm(written), key, letters, letterBits, looseKey: looseKey(key) };
}

/** The key without «h» and without doubled letters, the slips Spanish spelling invites most. */
function looseKey(key: string): string {
  return key.replaceAll("h", "").replace(/(\p{L})\1+/gu, "$1");
}

function rankOf(form: Spelling, word: Spelling): number {
  if (form.clean === word.clean) return 0;
  if (form.key === word.key) return 1;
  if (form.looseKey === word.looseKey) return 2;
  const allowed = allowedDistance(Math.min(form.letters.length, word.letters.length));
  if (allowed === 0 || Math.abs(form.letters.length - word.letters.length) > allowed) return NOT_ALIKE;
  // An edit takes and brings one letter at most, which tells nearly all words apart without measuring them.
  if (countBits(form.letterBits ^ word.letterBits) > 2 * allowed) return NOT_ALIKE;
  const edits = distance(form.letters, word.letters);
  return edits <= allowed ? 2 + edits : NOT_ALIKE;
}

function countBits(bits: number): number {
  return bits === 0 ? 0 : 1 + countBits(bits & (bits - 1));
}

function allowedDistance(length: number): number {
  return length <= 3 ? 0 : length <= 7 ? 1 : 2;
}

/** The edits between two words: a letter more, less or changed, or two neighbours swapped. */
function distance(a: readonly string[], b: readonly string[]): number {
  let beforeLast: number[] = [];
  let last = Array.from({ length: b.length + 1 }, (_, column) => column);
  a.forEach((letter, i) => {
    const row = [i + 1];
    b.forEach((other, j) => {
      const changed = at(last, j) + (letter === other ? 0 : 1);
      const isSwap = i > 0 && j > 0 && letter === b[j - 1] && other === a[i - 1];
      const swapped = isSwap ? at(beforeLast, j - 1) + 1 : changed;
      row.push(Math.min(at(last, j + 1) + 1, at(row, j) + 1, changed, swapped));
    });
    beforeLast = last;
    last = row;
  });
  return at(last, b.length);
}

function at(row: readonly number[], column: number): number {
  return row[column] ?? 0;
}
