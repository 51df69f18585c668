import { canConjugate, conjugate } from "./conjugate";
import { LOOKALIKES } from "./lookalikes";
import { pluralOf } from "./pluralOf";
import { SYNONYMS } from "./synonyms";
import { isCapitalised } from "./tokenize";
import { verbForm } from "./verbForm";

/** Synonyms in the shape of the word: same tense and person, number, gender and capital. */
export function synonymsOf(word: string, max = 2): string[] {
  const lower = word.toLowerCase();
  const synonyms = ownSynonyms(lower) ?? (LOOKALIKES.has(lower) ? [] : (conjugated(lower) ?? declined(lower)));
  return synonyms.slice(0, max).map((synonym) => (isCapitalised(word) ? capitalise(synonym) : synonym));
}

export function capitalise(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

function ownSynonyms(word: string): readonly string[] | undefined {
  const synonyms = SYNONYMS.get(word);
  return looksLikeInfinitive(word) ? synonyms?.filter(looksLikeInfinitive) : synonyms;
}

function conjugated(word: string): readonly string[] | undefined {
  const form = verbForm(word);
  if (!form) return undefined;
  const synonyms = SYNONYMS.get(form.inf)?.filter((verb) => canConjugate(verb, form.tense, form.index));
  return synonyms?.length ? synonyms.map((verb) => conjugate(verb, form.tense, form.index)) : undefined;
}

/** The word as a plural, a feminine or both of an entry. */
function declined(word: string): readonly string[] {
  for (const { entry, isPlural, isFeminine } of possibleEntries(word)) {
    if (looksLikeInfinitive(entry)) continue;
    const synonyms = (SYNONYMS.get(entry) ?? [])
      .filter((synonym) => !looksLikeInfinitive(synonym))
      .map((synonym) => (isFeminine ? synonym.replace(/o$/, "a") : synonym))
      .map((synonym) => (isPlural ? pluralOf(synonym) : synonym));
    if (synonyms.length > 0) return synonyms;
  }
  return [];
}

function possibleEntries(word: string) {
  const singulars = [
    { base: word, isPlural: false },
    { base: word.replace(/ces$/, "z"), isPlural: true },
    { base: word.replace(/es$/, ""), isPlural: true },
    { base: word.replace(/s$/, ""), isPlural: true },
  ].filter(({ base, isPlural }) => !isPlural || base !== word);
  return singulars.flatMap(({ base, isPlural }) => [
    { entry: base, isPlural, isFeminine: false },
    ...(base.endsWith("a") ? [{ entry: `${base.slice(0, -1)}o`, isPlural, isFeminine: true }] : []),
  ]);
}

function looksLikeInfinitive(word: string): boolean {
  return /[aei]r$/.test(word);
}
