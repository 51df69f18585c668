export type ImportFormat = "docx" | "txt" | "md" | "rtf";

export type ImportSkipReason =
  | "unreadable"
  | "too-many"
  | "lock-file"
  | "hidden"
  | "not-regular"
  | "too-deep"
  | "empty-folder"
  | "unsupported-format"
  | "too-large";

export interface ImportSkip {
  readonly path: string;
  readonly reason: ImportSkipReason;
  readonly extension?: string;
}

export interface ImportFileEntry {
  readonly path: string;
  readonly relativePath: string;
  readonly name: string;
  readonly format: ImportFormat;
  readonly size: number;
  readonly mtimeMs: number;
}

/** What an import of a folder would bring in. Nothing has been read yet but the names. */
export interface ImportScan {
  readonly rootPath: string;
  readonly rootName: string;
  /** Folder by folder, in the order in which the author sees them. */
  readonly files: readonly ImportFileEntry[];
  readonly skipped: readonly ImportSkip[];
  readonly totals: {
    readonly files: number;
    readonly folders: number;
    readonly bytes: number;
    readonly byFormat: Readonly<Partial<Record<ImportFormat, number>>>;
  };
}
