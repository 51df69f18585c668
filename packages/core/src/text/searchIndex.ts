import type { SearchHit } from "./searchResult";

export interface IndexedText {
  readonly id: string;
  readonly rev: number;
  readonly text: string;
}

/** The plain text of every scene, ready to be searched. It can always be built again from the scenes. */
export interface SearchIndex {
  upsert(document: IndexedText): void;
  remove(id: string): void;
  revOf(id: string): number | null;
  textOf(id: string): string | null;
  ids(): readonly string[];
  clear(): void;
  /** The best hits first. */
  search(query: string, limit?: number): readonly SearchHit[];
  close(): void;
}

export const SEARCH_RESULT_LIMIT = 50;
