/*
 * Finds phrases by plain substring search in folded text, then keeps the hits that no letter
 * touches on either side. Folding the text preserves its length, so a place in the folded text
 * serves directly as an offset into the original.
 */
import { remembered } from "../record/remembered";
import { foldPreservingLength, foldText } from "../text/foldText";
import type { LangIssue } from "./langIssue";

/** The author's pet phrases, wherever no letter touches them. */
export function customPhrases(text: string, phrases: readonly string[]): LangIssue[] {
  if (phrases.length === 0) return [];
  const folded = foldPreservingLength(text);
  return needlesOf(phrases).flatMap(({ phrase, needle }) =>
    placesOf(needle, folded).map((from) => ({ kind: "custom", from, to: from + needle.length, detail: phrase })),
  );
}

/**
 * Phrases that fold to nothing must go: placesOf would find an empty needle at the same index for
 * ever.
 */
const needlesOf = remembered((phrases: readonly string[]) =>
  phrases.map((phrase) => ({ phrase, needle: foldText(phrase) })).filter(({ needle }) => needle !== ""),
);

function placesOf(needle: string, text: string): number[] {
  const places: number[] = [];
  let from = text.indexOf(needle);
  while (from >= 0) {
    const end = from + needle.length;
    // Beyond either end charAt gives "", which is no letter, so a phrase may open or close the
    // text.
    if (!isLetter(text.charAt(from - 1)) && !isLetter(text.charAt(end))) places.push(from);
    from = text.indexOf(needle, end);
  }
  return places;
}

function isLetter(character: string): boolean {
  return /\p{L}/u.test(character);
}
