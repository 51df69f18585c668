import type { ProjectManifest } from "../store/records";
import type { ImportSkip } from "./importScan";

/** Where an imported node came from; a later import recognises it by this. */
export interface ImportProvenance {
  readonly path: string;
  readonly hash?: string;
  readonly size?: number;
  readonly mtimeMs?: number;
  readonly importedAt: string;
  /** On the folder made for a file that became several scenes. */
  readonly split?: true;
  /** On each scene of such a file. */
  readonly section?: number;
}

export interface ImportOptions {
  readonly styles?: "none" | "recognize";
  readonly splitByChapters?: boolean;
  readonly detectChapterHeadings?: boolean;
  readonly dialogueFromDash?: boolean;
  readonly lore?: boolean;
  readonly wrapInRootFolder?: boolean;
  readonly targetFolderId?: string;
  readonly exclude?: readonly string[];
  readonly splitOverrides?: Readonly<Record<string, boolean>>;
}

export interface ImportProgress {
  readonly processed: number;
  readonly total: number;
  /** null in the last report. */
  readonly currentPath: string | null;
  readonly imported: number;
  readonly unchanged: number;
  readonly changed: number;
  readonly errors: number;
}

export type ImportWarningCode =
  | "encodingFallback"
  | "macintoshAssumed"
  | "dosAssumed"
  | "utf16Assumed"
  | "damagedLetters"
  | "frontMatter"
  | "dashNormalized"
  | "images"
  | "footnotes"
  | "comments"
  | "tables"
  | "unrecognizedStyles"
  | "hiddenText"
  | "equations"
  | "symbols"
  /** Some programs put a whole file into one for Word, which takes in its text as soon as it saves. */
  | "insertedFiles"
  /** Pictures, links, notes and comments that the file names and does not hold. */
  | "missing";

export interface ImportWarning {
  readonly code: ImportWarningCode;
  readonly count: number;
}

export interface ImportedFile {
  readonly path: string;
  readonly scenes: number;
  readonly words: number;
  readonly warnings: readonly ImportWarning[];
}

/** A file that could not be imported. */
export interface ImportProblem {
  readonly path: string;
  readonly code: "unreadable" | "unsupported" | "empty" | "too-large" | "corrupt" | "save-failed";
  readonly message: string;
  /** What a file without a text holds. Older reports don't say it. */
  readonly warnings?: readonly ImportWarning[];
}

export interface ImportReport {
  readonly schemaVersion: 1;
  readonly id: string;
  readonly startedAt: string;
  readonly finishedAt: string;
  readonly sourcePath: string;
  readonly cancelled: boolean;
  readonly options: ImportOptions;
  readonly totals: {
    readonly filesFound: number;
    readonly imported: number;
    readonly scenes: number;
    readonly words: number;
    readonly unchanged: number;
    readonly changed: number;
    readonly skipped: number;
    readonly excluded: number;
    readonly errors: number;
    readonly pending: number;
  };
  readonly imported: readonly ImportedFile[];
  readonly unchanged: readonly string[];
  readonly changed: readonly string[];
  readonly skipped: readonly ImportSkip[];
  readonly errors: readonly ImportProblem[];
}

export interface ImportResult {
  readonly report: ImportReport;
  /** As it was saved last. */
  readonly manifest: ProjectManifest;
  /** null when it could not be written. */
  readonly reportPath: string | null;
  /** What ended the import early or kept its report from the disk. All that the report counts as imported is saved. */
  readonly failure?: string;
}
