import type {
  AssetRecord,
  BackupState,
  Board,
  Bookmark,
  DocumentRecord,
  FoundScenes,
  GlossaryEntry,
  ImportProgress,
  ImportResult,
  ImportScan,
  LayoutRecord,
  LockRecord,
  Note,
  ProjectManifest,
  RecentProject,
  ReplacePreview,
  ReplaceRequest,
  ReplaceResult,
  SceneContent,
} from "@marlevo/core";
import type { TextKey, TextValues } from "../i18n/t";
import type { History } from "./records/history";

/** What the screens show of the open project. They read it with `useProject`; only the controller writes it. */
export interface ProjectState {
  readonly screen: "home" | "project";
  readonly recents: readonly RecentProject[];
  /** A project is being opened, created, duplicated or closed. */
  readonly busy: boolean;
  /** The project or the window is closing. All is saved, but the copy made then goes to a slow disk. */
  readonly isMakingLastCopy: boolean;
  /** A PDF or a picture is on its way to its file, for which the closing project waits too. */
  readonly isPrinting: boolean;
  readonly notice: ProjectNotice | null;
  readonly lockPrompt: LockPrompt | null;

  /** Runs ahead of the disk: every change shows at once and is saved behind. */
  readonly manifest: ProjectManifest | null;
  /** The folders shown open. */
  readonly expanded: ReadonlySet<string>;
  readonly selectedId: string | null;
  readonly renamingId: string | null;

  /** null whenever the selection is no living scene, or its text could not be read. */
  readonly editing: EditingScene | null;
  /**
   * The text of the selected scene. After a failure, selecting the scene again reads it anew.
   * "elsewhere": it was written, but this computer has nothing of it. "outdated": it has only an older text.
   */
  readonly loading: "done" | "running" | "failed" | "elsewhere" | "outdated";
  /** Of the open scene, ahead of the count in the binder. */
  readonly words: number;
  readonly selectionWords: number;
  readonly saveState: SaveState;
  readonly lastSavedAt: string | null;
  /** Scenes that the count behind the scenes has still to read. */
  readonly wordsPending: number;
  readonly splitPlan: SplitPlan | null;

  readonly search: SearchState | null;
  readonly find: FindRequest | null;
  readonly replacer: ReplacerState | null;
  /** The import of a folder. The page behind it rests as long as it is open. */
  readonly importer: ImporterState | null;

  // These lists hold deleted records too.
  readonly glossary: readonly GlossaryEntry[];
  readonly glossaryView: GlossaryViewState | null;
  readonly notes: readonly Note[];
  readonly openNoteId: string | null;
  readonly noteFocus: NoteFocus | null;
  readonly bookmarks: readonly Bookmark[];
  readonly openBookmarkId: string | null;
  readonly bookmarkFocus: BookmarkFocus | null;
  readonly assets: readonly AssetRecord[];
  readonly fonts: readonly AssetRecord[];
  readonly boards: readonly Board[];
  readonly layouts: readonly LayoutRecord[];
  /** A scene that the pages of a book have just given another text, elsewhere than in its editor. */
  readonly rewritten: RewrittenScene | null;
  /** By the id of the board, the layout or, for its outline, the project; for as long as the project is open. */
  readonly history: Readonly<Record<string, History>>;
  readonly backup: BackupState | null;
}

export interface EditingScene {
  readonly nodeId: string;
  /** As it was read; saving renews only its revision and time. The text of the moment is `currentContent()`. */
  readonly record: DocumentRecord;
  /** A new number means a new text: the editor starts again from `currentContent()`. No number ever comes back. */
  readonly loadKey: number;
  /** The project is closing: the editor takes no typing. It may stay open, so the caret and the keyboard stay where they are. */
  readonly isLocked: boolean;
}

export interface RewrittenScene {
  readonly nodeId: string;
  readonly content: SceneContent;
}

/** Of everything typed into scenes, not only into the open one, and of the outline in which they are found again. */
export type SaveState = "saved" | "pending" | "saving" | "error";

export interface ProjectNotice {
  readonly kind: "error" | "warning" | "info";
  readonly key: NoticeKey;
  readonly values?: TextValues;
  readonly offer?: NoticeOffer;
}

/**
 * What the author can do at once about what a notice tells: with a scene or a folder, with a drawing or a laid-out book, or with
 * a replacement in the whole book.
 */
export type NoticeOffer =
  | { readonly kind: "open" | "restore"; readonly nodeId: string }
  | { readonly kind: "restore"; readonly among: "boards" | "layouts"; readonly id: string }
  | { readonly kind: "undo"; readonly replaced: ReplaceResult };

export type NoticeKey = Extract<TextKey, `notice.${string}`>;

/** The project is open on another device. */
export interface LockPrompt {
  readonly path: string;
  readonly owner: LockRecord;
}

/** A text to look for in a scene. The key tells two equal requests apart, as in the next two. */
export interface FindRequest {
  readonly nodeId: string;
  readonly query: string;
  readonly key: number;
}

export interface NoteFocus {
  readonly nodeId: string;
  readonly noteId: string;
  readonly key: number;
}

export interface BookmarkFocus {
  readonly nodeId: string;
  readonly bookmarkId: string;
  readonly key: number;
}

/** The chapters that the open scene would become. */
export interface SplitPlan {
  /** The title is null for what stands before the first one. */
  readonly sections: readonly { readonly title: string | null; readonly words: number }[];
}

/** What was found is of the query before, until the new answer is there. */
export interface SearchState extends FoundScenes {
  readonly query: string;
  readonly loading: boolean;
  readonly failed: boolean;
}

export interface GlossaryViewState {
  readonly selectedId: string | null;
}

export interface ReplacerState {
  readonly step: "edit" | "running" | "done";
  readonly request: ReplaceRequest;
  readonly preview: ReplacePreview | null;
  readonly loading: boolean;
  /** The scenes of the preview that the author unticked. */
  readonly excluded: ReadonlySet<string>;
  readonly result: ReplaceResult | null;
  readonly error: string | null;
}

export type ImporterState = ImportChoices &
  (
    | { readonly step: "scanning" }
    | { readonly step: "preview"; readonly scan: ImportScan }
    | { readonly step: "running"; readonly scan: ImportScan; readonly progress: ImportProgress | null }
    | { readonly step: "report"; readonly result: ImportResult }
    | { readonly step: "failed"; readonly error: string }
  );

export interface ImportChoices {
  readonly folder: string;
  readonly settings: ImportSettings;
  /** Paths of files that the author unticked. */
  readonly excluded: ReadonlySet<string>;
  /** Paths of files that stay whole, however many chapters they have. */
  readonly splitOff: ReadonlySet<string>;
}

export interface ImportSettings {
  /** Otherwise only the text comes in, and the next two have no effect. */
  readonly recognizeStyles: boolean;
  readonly splitByChapters: boolean;
  readonly detectChapterHeadings: boolean;
  readonly wrapInRootFolder: boolean;
  /** As fichas; for the Bible alone. */
  readonly lore: boolean;
  readonly target: ImportTarget;
}

export const IMPORT_TARGETS = ["manuscript", "bible", "notes", "research"] as const;

export type ImportTarget = (typeof IMPORT_TARGETS)[number];

/** What entering a project starts from, and what closing one leaves. */
export const NO_PROJECT = {
  lockPrompt: null,
  manifest: null,
  selectedId: null,
  renamingId: null,
  editing: null,
  loading: "done",
  words: 0,
  selectionWords: 0,
  saveState: "saved",
  lastSavedAt: null,
  wordsPending: 0,
  splitPlan: null,
  search: null,
  find: null,
  replacer: null,
  importer: null,
  glossary: [],
  glossaryView: null,
  notes: [],
  openNoteId: null,
  noteFocus: null,
  bookmarks: [],
  openBookmarkId: null,
  bookmarkFocus: null,
  assets: [],
  fonts: [],
  boards: [],
  layouts: [],
  rewritten: null,
  history: {},
  backup: null,
} as const satisfies Partial<ProjectState>;

export const INITIAL_STATE: ProjectState = {
  ...NO_PROJECT,
  screen: "home",
  recents: [],
  busy: false,
  isMakingLastCopy: false,
  isPrinting: false,
  notice: null,
  expanded: new Set(),
};
