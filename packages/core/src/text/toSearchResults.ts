import type { Binder } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";
import type { FoundScenes, SearchHit, SearchResult } from "./searchResult";

const LISTED = 50;

/** The best hits with their place in the outline. What lies in the trash is neither listed nor counted. */
export function toFoundScenes(binder: Binder, hits: readonly SearchHit[]): FoundScenes {
  const locate = makeLocator(binder);
  const living = hits.filter(({ docId }) => locate(docId)?.alive);
  return { results: toSearchResults(binder, living.slice(0, LISTED)), scenes: living.length };
}

/** Joins hits with their place in the outline, in the index's order, and leaves out what lies in the trash. */
export function toSearchResults(binder: Binder, hits: readonly SearchHit[]): readonly SearchResult[] {
  const locate = makeLocator(binder);
  return hits.flatMap(({ docId, matches, snippet }) => {
    const place = locate(docId);
    return place?.alive ? [{ nodeId: docId, title: place.node.title, path: place.path, matches, snippet }] : [];
  });
}
