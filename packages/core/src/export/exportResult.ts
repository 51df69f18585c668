/** What came of a file that the author asked for; null when no place was chosen for it. */
export type Exported<Result> = Result | ExportFailure | null;

export interface ExportFailure {
  /** The reason, in the author's language. */
  readonly failure: string;
}

export interface DocxExportResult {
  readonly path: string;
  /** For the glossary: entries written. */
  readonly scenes: number;
  readonly words: number;
}

export interface CompileOptions {
  /** null compiles the whole manuscript. */
  readonly rootId: string | null;
  readonly title: string;
  readonly author: string;
  readonly word: boolean;
  readonly epub: boolean;
}

export interface CompileResult {
  readonly folder: string;
  readonly files: readonly {
    readonly kind: "docx" | "epub";
    readonly path: string;
    /** Scenes of the Word file, chapters of the EPUB. */
    readonly items: number;
    readonly words: number;
  }[];
}
