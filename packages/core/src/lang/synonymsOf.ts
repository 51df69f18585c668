import { foldText } from "../text/foldText";
import { isSpoken } from "./isSpoken";
import { readingsOf } from "./readingsOf";
import { standsAsVerb } from "./standsAsVerb";
import { stem } from "./stem";
import { isCapitalised } from "./tokenize";
import { comparesWith, fits, placeOf } from "./wordContext";

/** What can take a word's place where it stands, in its shape: same tense and person, number, gender and capital. */
export function synonymsOf(paragraph: string, from: number, to: number, max = 2): string[] {
  const word = paragraph.slice(from, to);
  const place = placeOf(paragraph, from, to);
  if (word.endsWith("mente") && LENDS_ITS_ENDING.test(place)) return [];
  const reading = readingsOf(word.toLowerCase()).find(
    ({ entry, form }) => fits(entry, place) && (entry.kind !== "verb" || standsAsVerb(place, entry, form)),
  );
  if (!reading) return [];
  const near = stemsOf(paragraph.slice(Math.max(0, from - NEAR), to + NEAR));
  const mayBeLiterary = !isSpoken(paragraph, from);
  return reading.synonyms
    .filter(({ text, isLiterary }) => (mayBeLiterary || !isLiterary) && comparesWith(text, place))
    .map(({ text }) => text)
    .filter((text) => !stemsOf(text).some((each) => near.includes(each)))
    .slice(0, max)
    .map((text) => withCapitalsOf(word, text));
}

function withCapitalsOf(word: string, text: string): string {
  if (word.length > 1 && word === word.toUpperCase()) return text.toUpperCase();
  return isCapitalised(word) ? text.charAt(0).toUpperCase() + text.slice(1) : text;
}

/** «Hablaba rápida y claramente»: without the second word the first is no adverb. */
const LENDS_ITS_ENDING = /\p{L}[aelrz] (?:[yeou]|ni|pero) _/u;

/** Letters on each side among which a synonym would be the next repetition. */
const NEAR = 150;

function stemsOf(text: string): string[] {
  return (foldText(text).match(/\p{L}{4,}/gu) ?? []).map(stem);
}
