import { countMatches, makeSnippet, matchesQuery } from "./queryMatches";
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

  search(query: string, limit = 50): readonly SearchHit[] {
    return [...this.documents.values()]
      .filter(({ text }) => matchesQuery(text, query))
      .map(({ id, text }) => ({ docId: id, matches: countMatches(text, query), text }))
      .sort((a, b) => b.matches - a.matches)
      .slice(0, limit)
      .map(({ text, ...hit }) => ({ ...hit, snippet: makeSnippet(text, query) }));
  }

  close(): void {}
}
