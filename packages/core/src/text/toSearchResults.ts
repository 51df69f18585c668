import type { Binder } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";
import type { SearchHit, SearchResult } from "./searchResult";

/** Joins hits with their place in the outline, in the index's order. What lies in the trash is not counted towards the limit. */
export function toSearchResults(binder: Binder, hits: readonly SearchHit[], limit: number): readonly SearchResult[] {
  const locate = makeLocator(binder);
  const results = hits.flatMap(({ docId, matches, snippet }): SearchResult[] => {
    const place = locate(docId);
    if (!place?.alive) return [];
    return [{ nodeId: docId, title: place.node.title, path: place.path, matches, snippet }];
  });
  return results.slice(0, limit);
}
