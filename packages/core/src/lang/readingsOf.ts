import { canConjugate, conjugate } from "./conjugate";
import { pluralOf } from "./pluralOf";
import { SYNONYMS, type Synonym, type SynonymEntry } from "./synonyms";
import { type VerbFormMatch, verbForm } from "./verbForm";

/** A word taken for a form of an entry, whose synonyms stand here in the same form. */
export interface Reading {
  readonly entry: SynonymEntry;
  readonly form?: VerbFormMatch;
  readonly synonyms: readonly Synonym[];
}

/** Everything that a word in small letters may be: «sitio», «miraba», «hermosas». */
export function readingsOf(word: string): Reading[] {
  const form = verbForm(word);
  return [
    ...entriesOf(word).map((entry) => ({ entry, synonyms: entry.synonyms })),
    ...(form ? entriesOf(form.inf).map((entry) => ({ form, ...inForm(entry, (verb) => conjugated(verb, form)) })) : []),
    ...declined(word),
  ];
}

function entriesOf(word: string): readonly SynonymEntry[] {
  return SYNONYMS.get(word) ?? [];
}

/** Leaves out the synonyms whose form is not known. */
function inForm(entry: SynonymEntry, formOf: (synonym: string) => string | null): Reading {
  const synonyms = entry.synonyms.flatMap(({ text, isLiterary }) => {
    const formed = formOf(text);
    return formed === null ? [] : { text: formed, isLiterary };
  });
  return { entry, synonyms };
}

/** Of «tratar de» only the verb changes. */
function conjugated(verb: string, { tense, index }: VerbFormMatch): string | null {
  const [infinitive = "", ...rest] = verb.split(" ");
  return canConjugate(infinitive, tense, index) ? [conjugate(infinitive, tense, index), ...rest].join(" ") : null;
}

/** The word as the plural of a noun, or as the plural or feminine of an adjective. */
function declined(word: string): Reading[] {
  const singulars = [word.replace(/ces$/, "z"), word.replace(/es$/, ""), word.replace(/s$/, "")];
  return [word, ...singulars.filter((base) => base !== word)].flatMap((base) => {
    const inNumber = base === word ? (synonym: string) => synonym : pluralOf;
    const isPlural = ({ kind }: SynonymEntry) => base !== word && (kind === "noun" || kind === "adjective");
    const isFeminine = ({ kind }: SynonymEntry) => base.endsWith("a") && kind === "adjective";
    return [
      ...entriesOf(base)
        .filter(isPlural)
        .map((entry) => inForm(entry, pluralOf)),
      ...entriesOf(base.replace(/a$/, "o"))
        .filter(isFeminine)
        .map((entry) => inForm(entry, (synonym) => inNumber(synonym.replace(/o$/, "a")))),
    ];
  });
}
