import { foldText } from "../text/foldText";

/** The word inside what the author selected: no quotes, dashes or stops at its ends. "" when nothing usable is left. */
export function cleanTerm(selection: string): string {
  const term = selection.replace(LEADING_EDGE, "").replace(TRAILING_EDGE, "").replace(/\s+/g, " ");
  return term.length > MAX_TERM ? "" : term;
}

/** Two spellings with the same key are one word: only case, accents or spaces differ. */
export function glossaryKey(term: string): string {
  return foldText(cleanTerm(term));
}

const MAX_TERM = 120;
const EDGE = "[\\s.,;:!¡?¿«»\"“”‘’'()\\[\\]{}…–—-]+";
const LEADING_EDGE = new RegExp(`^${EDGE}`);
// Starting only where a run starts keeps a long selection full of dots or spaces from being read over and over.
const TRAILING_EDGE = new RegExp(`(?<!${EDGE.slice(0, -1)})${EDGE}$`);
