import type { Binder } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";
import type { SearchHit, SearchResult } from "./searchResult";

/** Joins hits with their place in the outline, in the index's order. What lies in the trash is not counted towards the limit. */
export function toSearchResults(binder: Binder, hits: readonly SearchHit[], limit: number): readonly SearchResult[] {
  const locate = makeLocator(binder);
  return hits
    .flatMap((hit) => {
      const place = locate(hit.docId);
      return place?.alive ? [{ hit, place }] : [];
    })
    .slice(0, limit)
    .map(({ hit: { docId, matches, snippet }, place: { node, path } }) => {
      return { nodeId: docId, title: node.title, path, matches, snippet };
    });
}
