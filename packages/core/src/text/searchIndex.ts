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
  /** Every text that matches, the best first. */
  search(query: string): readonly SearchHit[];
  close(): void;
}
