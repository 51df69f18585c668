import { remembered } from "../record/remembered";
import { BE, DEGREE, DETERMINER, GERUND, HAVE, INFINITIVE, PREPOSITION } from "./functionWords";

/** Which words a word needs or can't have on each side, written as `synonymLines.ts` explains. */
export interface WordContext {
  readonly before: string;
  readonly after: string;
}

/** A word's neighbours, those before it in small letters, with `_` in its place: «la _ estaba abierta». */
export function placeOf(text: string, from: number, to: number): string {
  return `${text.slice(Math.max(0, from - REACH), from).toLowerCase()}_${text.slice(to, to + REACH)}`;
}

/** Some ten words on each side. */
const REACH = 60;

export function fits(context: WordContext, place: string): boolean {
  const { needs, bars } = patternsOf(context);
  return needs.every((pattern) => pattern.test(place)) && !bars.some((pattern) => pattern.test(place));
}

/** Whether a text can be more or less: nobody walks «muy con lentitud». */
export function comparesWith(text: string, place: string): boolean {
  return !text.includes(" ") || !AFTER_DEGREE.test(place);
}

const AFTER_DEGREE = new RegExp(`(?<!\\p{L})${DEGREE} _`, "u");

/** Made when first asked for: those of all synonyms together would hold up the start of the window. */
const patternsOf = remembered(({ before, after }: WordContext) => {
  const [needsBefore, barsBefore] = itemsOf(before);
  const [needsAfter, barsAfter] = itemsOf(after);
  const standsBefore = (words: string) => `(?<!\\p{L})${words} _`;
  const standsAfter = (words: string) => (words.includes("_") ? words : `_ ${words}(?!\\p{L})`);
  return {
    needs: [...anyPattern(needsBefore.map(standsBefore)), ...anyPattern(needsAfter.map(standsAfter))],
    bars: [
      ...anyPattern(barsBefore.map((words) => standsBefore(`${words}(?: \\p{L}+){0,2}`))),
      ...anyPattern(barsAfter.map((words) => `_(?: \\p{L}+){0,2} ${words}(?!\\p{L})`)),
    ],
  };
});

function itemsOf(side: string): [needs: string[], bars: string[]] {
  const items = side.split(" ").filter(Boolean);
  const patternOf = (item: string) =>
    item
      .split("_")
      .map((word) => SIGNS.get(word) ?? word.replace("*", "\\p{L}*"))
      .join(" ");
  return [
    items.filter((item) => !item.startsWith("-")).map(patternOf),
    items.filter((item) => item.startsWith("-")).map((item) => patternOf(item.slice(1))),
  ];
}

function anyPattern(patterns: readonly string[]): RegExp[] {
  return patterns.length > 0 ? [new RegExp(patterns.join("|"), "u")] : [];
}

/** Those with `_` tell for themselves where the word stands. */
const SIGNS = new Map([
  [".", "_ ?(?:$|[^\\p{L}\\p{N}\\s])"],
  ["algo", `(?:_ ${DETERMINER}(?!\\p{L})|(?<!\\p{L})l[oa]s?(?: ${HAVE})? _)`],
  ["alguien", "(?:\\p{Lu}\\p{L}*|él|ella|ellos|ellas|usted|ustedes|nadie|alguien)"],
  ["hacer", `(?:(?:a|de|por) )?${INFINITIVE}`],
  ["haciendo", GERUND],
  ["estar", `${BE}(?: ${DEGREE})?`],
  ["enlace", `(?:${PREPOSITION}|${DETERMINER}|al|del|[yeo]|que|como|cuando|mientras|[mts]e|les?|nos)`],
  ["artículo", `(?:${DETERMINER}|al|del)`],
  ["nombre", `(?:${DETERMINER}|${PREPOSITION}|al|del) \\p{L}{3,}(?: ${DEGREE})?`],
]);
