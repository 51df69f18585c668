import { onOneLine } from "./cleanLine";
import { foldPreservingLength } from "./foldText";
import { parseQuery, type TextRange } from "./searchQuery";
import { snippetAround } from "./snippet";

/** Words that follow one another, with anything but letters and digits between them. */
export interface Needle {
  readonly words: readonly string[];
  /** Its last word may go on. */
  readonly isOpen: boolean;
}

/**
 * What a text must hold, in each sense that a query can have, the likeliest first: all of it as one phrase, its words, beginnings
 * of words. Places are shown and counted of the first needle alone, the longest: nobody looks for the «de» in «molinos de viento».
 */
export function sensesOf(query: string): readonly (readonly Needle[])[] {
  const { phrases, words } = parseQuery(query);
  const whole = phrases.map((phrase) => ({ words: phrase, isOpen: false }));
  const inAnyOrder = (isOpen: boolean) =>
    [...whole, ...words.map((word) => ({ words: [word], isOpen }))].sort((a, b) => lengthOf(b) - lengthOf(a));
  if (words.length === 0) return whole.length > 0 ? [inAnyOrder(false)] : [];
  const asOnePhrase = whole.length === 0 && words.length > 1 ? [false, true].map((isOpen) => [{ words, isOpen }]) : [];
  return [...asOnePhrase, inAnyOrder(false), inAnyOrder(true)];
}

/** The places of a query in a text, in the likeliest sense in which the text holds it. `sense` is its number, 0 the likeliest. */
export function findQuery(
  text: string,
  query: string,
): { readonly sense: number; readonly places: TextRange[] } | null {
  const folded = foldPreservingLength(text);
  for (const [sense, needles] of sensesOf(query).entries()) {
    const [first, ...others] = needles.map((needle) => patternOf([needle]));
    if (first && others.every((pattern) => folded.search(pattern) >= 0)) {
      const places = placesOf(folded, first);
      if (places.length > 0) return { sense, places };
    }
  }
  return null;
}

/** The places of any of several phrases, none of them inside a longer one. */
export function findPhrases(text: string, phrases: readonly string[]): TextRange[] {
  const needles = phrases.map((phrase) => ({ words: parseQuery(`"${phrase}"`).phrases[0] ?? [], isOpen: false }));
  return placesOf(foldPreservingLength(text), patternOf(needles.filter(({ words }) => words.length > 0)));
}

/** As all that searches reads a text: without line breaks, and each letter one character with its accent. */
export function searchedLine(text: string): string {
  return onOneLine(text.normalize("NFC"));
}

/** The text around a place, or its beginning without one. */
export function snippetOf(line: string, place: TextRange | undefined): string {
  return place ? snippetAround(line, place) : line.slice(0, 80);
}

function placesOf(folded: string, pattern: RegExp): TextRange[] {
  return [...folded.matchAll(pattern)].map(({ 0: found, index }) => ({ from: index, to: index + found.length }));
}

/** One pattern for all needles, the longest first: a word is not found again inside a phrase. */
function patternOf(needles: readonly Needle[]): RegExp {
  const forms = [...needles]
    .sort((a, b) => lengthOf(b) - lengthOf(a))
    .map(({ words, isOpen }) => `${words.join("[^\\p{L}\\p{N}]+")}${isOpen ? "" : "(?![\\p{L}\\p{N}])"}`);
  return new RegExp(`(?<![\\p{L}\\p{N}])(?:${forms.join("|") || "(?!)"})`, "gu");
}

function lengthOf({ words }: Needle): number {
  return words.join(" ").length;
}
