/** A scene whose text matches a query, as the index answers it. */
export interface SearchHit {
  readonly docId: string;
  /** Plain text in which each match stands between U+0001 and U+0002. */
  readonly snippet: string;
  readonly matches: number;
}

/** The scenes found. Only the best of them are listed. */
export interface FoundScenes {
  readonly results: readonly SearchResult[];
  readonly scenes: number;
}

/** A hit with its place in the outline. */
export interface SearchResult {
  readonly nodeId: string;
  readonly title: string;
  readonly path: readonly string[];
  readonly matches: number;
  readonly snippet: string;
}
