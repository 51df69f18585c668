import { foldText } from "../text/foldText";
import { makeSnippet } from "../text/queryMatches";
import type { SearchIndex } from "../text/searchIndex";
import type { SearchHit } from "../text/searchResult";
import { cleanTerm } from "./cleanTerm";
import { findTerms, termsMatcher } from "./termsMatcher";

/**
 * The documents in which a word or one of its other forms stands, most often first.
 * The index only proposes documents; the exact count is made on each one's text.
 */
export function occurrenceHits(
  index: Pick<SearchIndex, "search" | "textOf">,
  forms: readonly string[],
  limit = 200,
): SearchHit[] {
  const terms = forms.map(cleanTerm).filter((term) => term !== "");
  const phrases = terms.map((term) => `"${term.replaceAll('"', "")}"`);
  const docIds = new Set(phrases.flatMap((phrase) => index.search(phrase, 2 * limit).map((hit) => hit.docId)));
  const hits = [...docIds].flatMap((docId) => {
    const text = index.textOf(docId) ?? "";
    const matches = countForms(text, terms);
    if (matches === 0) return [];
    const shown = phrases.find((_, i) => countForms(text, terms.slice(i, i + 1)) > 0) ?? "";
    return [{ docId, snippet: makeSnippet(text, shown), matches }];
  });
  return hits.sort((a, b) => b.matches - a.matches).slice(0, limit);
}

/** How often any of the forms stands in the text; a short form inside a longer one is not counted again. */
export function countForms(text: string, forms: readonly string[]): number {
  return findTerms(foldText(text), termsMatcher(forms.map(foldText))).length;
}
