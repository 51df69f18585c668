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

/** What a book is compiled into, in the order in which the author reads of it, with the ending of its file. */
export const BOOK_FORMATS = { word: "docx", epub: "epub" } as const;
export type BookFormat = keyof typeof BOOK_FORMATS;
export const BOOK_FORMAT_ORDER = Object.keys(BOOK_FORMATS) as readonly BookFormat[];

export interface CompileOptions extends Readonly<Record<BookFormat, boolean>> {
  /** null compiles the whole manuscript. */
  readonly rootId: string | null;
  readonly title: string;
  readonly author: string;
}

export interface CompileResult {
  readonly folder: string;
  readonly files: readonly {
    readonly kind: (typeof BOOK_FORMATS)[BookFormat];
    readonly path: string;
    /** Scenes of the Word file, chapters of the EPUB. */
    readonly items: number;
    readonly words: number;
  }[];
}
