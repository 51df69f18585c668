/*
 * Holds the latest text of each id in a map and answers a query by reading through all of them. A
 * search ranks by sense first, so a text with the whole phrase comes before one with scattered
 * words, and then by number of places; equals keep the order in which their ids were first added.
 */
import { findQuery, searchedLine, snippetOf } from "./queryMatches";
import type { IndexedText, SearchIndex } from "./searchIndex";
import type { SearchHit } from "./searchResult";

/** Takes the place of the index file when none can be written. */
export class MemorySearchIndex implements SearchIndex {
  private readonly documents = new Map<string, IndexedText>();

  upsert(document: IndexedText): void {
    this.documents.set(document.id, document);
  }

  remove(id: string): void {
    this.documents.delete(id);
  }

  revOf(id: string): number | null {
    return this.documents.get(id)?.rev ?? null;
  }

  textOf(id: string): string | null {
    return this.documents.get(id)?.text ?? null;
  }

  ids(): readonly string[] {
    return [...this.documents.keys()];
  }

  clear(): void {
    this.documents.clear();
  }

  search(query: string): readonly SearchHit[] {
    return [...this.documents.values()]
      .flatMap(({ id, text }) => {
        // Places are offsets into this line, so the snippet below must be cut from it and not from
        // the stored text.
        const line = searchedLine(text);
        const found = findQuery(line, query);
        return found ? [{ docId: id, line, ...found }] : [];
      })
      .sort((a, b) => a.sense - b.sense || b.places.length - a.places.length)
      .map(({ docId, line, places }) => ({ docId, matches: places.length, snippet: snippetOf(line, places[0]) }));
  }

  close(): void {}
}
