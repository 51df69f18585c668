import { foldPreservingLength } from "../text/foldText";

/** Words and phrases to look for, by their first word: a text is walked once, however many there are. */
export type TermsMatcher = ReadonlyMap<string, readonly Form[]>;

/** A place in the text, and the number of the group whose form stands there. */
export interface TermPlace {
  readonly from: number;
  readonly to: number;
  readonly group: number;
}

/** Each group is looked for as if it were alone. Inside a group the longest form wins and places never overlap. */
export function termsMatcher(...groups: readonly (readonly string[])[]): TermsMatcher {
  const forms = groups.flatMap((texts, group) => texts.map((text) => ({ words: wordsOf(text), group })));
  const matcher = new Map<string, Form[]>();
  for (const form of forms.sort((a, b) => b.words.length - a.words.length)) {
    const first = form.words[0];
    if (first) matcher.set(first, [...(matcher.get(first) ?? []), form]);
  }
  return matcher;
}

/** Whole words only. Between the words of a phrase anything but letters and digits may stand. */
export function findTerms(foldedText: string, matcher: TermsMatcher): TermPlace[] {
  if (matcher.size === 0) return [];
  const words = [...foldedText.matchAll(WORD)];
  const places: TermPlace[] = [];
  const freeFrom = new Map<number, number>(); // by group: the first word that no place of it covers yet
  words.forEach((word, index) => {
    for (const form of matcher.get(word[0]) ?? []) {
      if (index < (freeFrom.get(form.group) ?? 0)) continue;
      if (!form.words.every((expected, i) => words[index + i]?.[0] === expected)) continue;
      const end = index + form.words.length;
      const last = words[end - 1] ?? word;
      places.push({ from: word.index, to: last.index + last[0].length, group: form.group });
      freeFrom.set(form.group, end);
    }
  });
  return places;
}

interface Form {
  readonly words: readonly string[];
  readonly group: number;
}

const WORD = /[\p{L}\p{N}]+/gu;

function wordsOf(form: string): string[] {
  return foldPreservingLength(form).match(WORD) ?? [];
}
