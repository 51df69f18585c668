import { findPhrases, searchedLine, snippetOf } from "../text/queryMatches";
import type { SearchIndex } from "../text/searchIndex";
import type { SearchHit } from "../text/searchResult";
import { cleanTerm } from "./cleanTerm";

/**
 * The documents in which a word or one of its other forms stands, most often first.
 * The index only proposes documents; the exact count is made on each one's text.
 */
export function occurrenceHits(
  index: Pick<SearchIndex, "search" | "textOf">,
  forms: readonly string[],
): readonly SearchHit[] {
  const terms = forms.map((form) => cleanTerm(form).replaceAll('"', "")).filter((term) => term !== "");
  const docIds = new Set(terms.flatMap((term) => index.search(`"${term}"`).map((hit) => hit.docId)));
  return [...docIds]
    .map((docId) => {
      const line = searchedLine(index.textOf(docId) ?? "");
      const places = findPhrases(line, terms);
      return { docId, snippet: snippetOf(line, places[0]), matches: places.length };
    })
    .filter(({ matches }) => matches > 0)
    .sort((a, b) => b.matches - a.matches);
}
