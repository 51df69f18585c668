import type {
  AssetRecord,
  BackupSettings,
  Board,
  BoardKind,
  Bookmark,
  CaretSpot,
  CategoryInput,
  CompileOptions,
  CompileResult,
  ContextMenuAnswer,
  ContextMenuRequest,
  DocumentRecord,
  DocxExportResult,
  Exported,
  GlossaryEntry,
  GlossaryItalicPreview,
  LayoutBundle,
  LayoutRecord,
  NodeInfoPatch,
  Note,
  PdfExportResult,
  PdfJob,
  PdfProgress,
  ReplaceRequest,
  ReplaceResult,
  SceneContent,
  SearchResult,
  SnapshotRef,
  WritingSettings,
} from "@marlevo/core";
import type { ManuscriptSource } from "@marlevo/layout-engine";
import type { StoreApi } from "zustand/vanilla";
import type { ProjectHost } from "../host/projectHost";
import type { CaretMemory } from "./caretMemory";
import type { RecordKind } from "./project/controllerDeps";
import type { ImportSettings, ProjectState } from "./projectState";
import type { Step } from "./records/history";

/**
 * The one way in which the interface reads and changes the open project.
 * What goes wrong is told to the author in a notice, and the operation answers false, null or an empty list.
 * Only an id that the outline does not know is a mistake of the caller, and throws.
 */
export interface ProjectController {
  readonly store: Pick<StoreApi<ProjectState>, "getState" | "getInitialState" | "subscribe">;
  readonly host: ProjectHost;
  readonly carets: CaretMemory;

  // the home screen, opening and closing

  /** Reads the recent projects and, if asked, opens the last one. The result takes back what it registered with the host. */
  init(options?: { readonly autoOpenLast?: boolean }): Promise<() => void>;
  createProject(title: string): Promise<void>;
  openDialog(): Promise<void>;
  openRecent(path: string): Promise<void>;
  /** The open project, once more: from now on it has nothing to do with the book that it may be a copy of. */
  openAsOwnBook(): Promise<void>;
  confirmTakeOver(): Promise<void>;
  cancelTakeOver(): void;
  /** Stays on the project while something cannot be saved. Otherwise the home screen shows at once, busy until all is closed. */
  closeProject(): Promise<void>;
  duplicateProject(path: string): Promise<void>;
  setSeries(path: string, series: string | null): Promise<void>;
  moveInSeries(path: string, direction: -1 | 1): Promise<void>;
  renameSeries(from: string, to: string): Promise<void>;
  archiveProject(path: string, archived: boolean): Promise<void>;
  removeRecent(path: string): Promise<void>;
  dismissNotice(): void;
  /** Says where a sprint lies that the author left before its end. */
  tellSprintKept(id: string): void;
  /** The author dropped files where none can be taken in, and hears where they can. */
  refuseFiles(): void;
  /** The same for pictures that were pasted into a text. */
  refusePictures(): void;

  // keeping the text

  /**
   * The editor calls this at every change of its text, with the `loadKey` of the text it was started from.
   * So a late change of an editor that was left still goes to its own scene, and one of a text that was replaced goes nowhere.
   */
  documentChanged(loadKey: number, text: TextReader, words: number, caret?: CaretReader): void;
  /** For what was typed before its scene was read, once the author has gone on. From now on it is unsaved like any other text. */
  addEarlyText(nodeId: string, early: EarlyText): void;
  /** Until then its field calls this at every change, so that no crash takes it. `read` gives what stands there, or null. */
  earlyTextChanged(nodeId: string, read: () => EarlyText | null): void;
  /** The text of the open scene as it stands, saved or not. null without an open scene. */
  currentContent(): SceneContent | null;
  /** The author comes back to the window: another program may have changed the open scene meanwhile. */
  lookAtDisk(): Promise<void>;
  /**
   * Saves everything: what text boxes still hold, scenes, outline and all records. false when something could not be saved;
   * the author has been told. Whatever closes, switches, exports or reads the project's files calls it first and stops on false.
   */
  settle(): Promise<boolean>;
  /**
   * A text box that keeps its text for a while registers here for as long as it holds one. `handIn` passes it on to the controller.
   * The result takes the box out again.
   */
  registerTextBox(handIn: () => void): () => void;
  /** For as long as the author may write in it: another device's deletion takes it away only once the result is called. */
  keepOpen(kind: RecordKind | "outline", id: string): () => void;

  // the binder

  /** Opens a living scene in the editor; anything else is only selected. */
  select(id: string | null): Promise<void>;
  /** Opens the selected scene with what this computer has of it, though its text may lie on another one. */
  beginAnew(): Promise<void>;
  toggle(id: string): void;
  expand(id: string): void;
  /** Without a parent it goes beside or into the selection. */
  addNode(kind: "folder" | "text", parentId?: string): void;
  /** null ends the renaming without a change. */
  startRename(id: string | null): void;
  rename(id: string, title: string): void;
  /** The index counts among the new parent's living children, without the moved node. */
  move(id: string, parentId: string, index: number): void;
  trash(id: string): void;
  restore(id: string): void;
  /** Takes the last name, move, status or scene thrown away back, or makes it again. */
  stepOutline(way: "undo" | "redo"): void;
  setNodeInfo(id: string, patch: NodeInfoPatch): void;

  // requests to the editor, and what it reports

  setSelectionWords(count: number): void;
  focusNote(note: Note): Promise<void>;
  consumeNoteFocus(): void;
  focusBookmark(bookmark: Bookmark): Promise<void>;
  consumeBookmarkFocus(): void;
  openOccurrence(nodeId: string, query: string): Promise<void>;
  consumeFind(): void;

  // versions; each names its scene and refuses when another one is open

  snapshotNow(nodeId: string, label?: string): Promise<SnapshotRef | null>;
  /**
   * The label names the snapshot of today's text that is taken first. `today` is that text as it was when the author asked for
   * the version: what was typed since stands in the older one.
   */
  restoreVersion(nodeId: string, version: DocumentRecord, label: string, today?: SceneContent | null): Promise<boolean>;
  /** From a copy outside the project; the scene need not be open. */
  restoreSceneFromCopy(nodeId: string, copy: DocumentRecord): Promise<boolean>;
  /** Answers the id of the new scene, as the next one does. */
  recoverSceneAsNew(title: string, copy: DocumentRecord): Promise<string | null>;

  // pages that are written without the editor

  /** `earlierId` is the answer to an earlier save: its text takes the new paragraphs, unless it is in the trash by now. */
  saveCreative(
    folderName: string,
    title: string,
    paragraphs: readonly string[],
    earlierId?: string,
  ): Promise<string | null>;
  addIdea(text: string): Promise<boolean>;
  /** Newest first. */
  loadIdeas(): Promise<readonly string[]>;

  /** Also opens it, unless the author stays in the open scene. `entryId` names the word of the glossary that it explains; `glossary` looks for one or makes it. */
  createFicha(
    templateId: string,
    name: string,
    options?: {
      readonly values?: Readonly<Record<string, string>>;
      readonly glossary?: boolean;
      readonly entryId?: string;
      /** In the Bible, it goes beside this one or into it. Otherwise the selected one counts. */
      readonly nearId?: string | undefined;
      readonly staysInScene?: boolean;
    },
  ): Promise<string | null>;

  // splitting the open scene into chapters

  requestSplit(): void;
  cancelSplit(): void;
  confirmSplit(): Promise<void>;

  // the layout view's text

  /** Changes a scene that may not be open, whatever stands in it by then. */
  changeScene(nodeId: string, change: (content: SceneContent) => SceneContent): Promise<boolean>;
  /** Takes a piece of writing back, whatever has come into its scene since. What goes stays among the versions. */
  storyStep(piece: StoryPiece): Step;
  /** The scene as it was before the author writes in it on the pages; one for a run of edits. */
  keepStoryVersion(nodeId: string): Promise<void>;

  // settings of the project

  setWriting(patch: {
    readonly paragraph?: Partial<WritingSettings["paragraph"]>;
    readonly wordsPerPage?: number;
  }): void;
  /** As typed; anything that is no goal removes it. */
  setDailyGoal(value: string | number | null): void;
  compile(options: CompileOptions): Promise<Exported<CompileResult>>;

  // search, and the right-click menu

  setSearchQuery(query: string): void;
  clearSearch(): void;
  /** The best result for the words as they stand now, however lately they were typed. */
  findFirst(): Promise<SearchResult | undefined>;
  openSearchResult(result: SearchResult): Promise<void>;
  /** Where a word of the glossary stands, in any of its forms; most often first. Fails when the search does. */
  findOccurrences(forms: readonly string[]): Promise<readonly SearchResult[]>;
  rebuildSearchIndex(): Promise<void>;
  /** The result takes the source out again. */
  registerMenuSource(source: MenuSource): () => void;

  readonly lore: LoreOperations;
  readonly glossary: GlossaryStore;
  readonly notes: NotesStore;
  readonly bookmarks: BookmarksStore;
  readonly assets: AssetsStore;
  readonly boards: BoardsStore;
  readonly layouts: LayoutsStore;
  readonly security: SecurityStore;
  readonly replacer: Replacer;
  readonly importer: Importer;
  readonly glossaryItalic: GlossaryItalic;
}

/**
 * Gives the text as it was when the reader was handed over, whenever it is called, even once the editor is gone.
 * The editor's document never changes in place, so `() => doc.toJSON()` over the document of the moment does it:
 * a key press costs nothing, and the text becomes JSON only when it is saved.
 */
export type TextReader = () => SceneContent;

/** The same for the place of the caret. null when it stands in no text. */
export type CaretReader = () => CaretSpot | null;

/** Typed before its scene was read. */
export interface EarlyText {
  /** The paragraph that it was typed for. */
  readonly block: number;
  /** In paragraphs of its own, for as long as the scene can't be read. */
  readonly alone: SceneContent;
  readonly putInto: (content: SceneContent) => TypedInto;
}

/** A scene's text with something that was typed into it, and the caret behind that. */
export interface TypedInto {
  readonly content: SceneContent;
  readonly caret: CaretSpot | null;
}

/** Offers entries for a right click, or nothing. */
export type MenuSource = (request: ContextMenuRequest) => ContextMenuAnswer | null;

/** The project's kinds of fichas and its lore menu. */
export interface LoreOperations {
  /** Answers why the name cannot be, in the author's words, or null; so does the next one. */
  addCategory(input: CategoryInput): string | null;
  updateCategory(id: string, patch: Partial<CategoryInput>): string | null;
  /** Its fichas stay, without a kind. */
  removeCategory(id: string): void;
  setHidden(id: string, hidden: boolean): void;
  hideUnused(): void;
  showAll(): void;
  move(id: string, direction: -1 | 1): void;
  /** For another project, through the clipboard. */
  exportText(): string;
  importText(
    text: string,
  ): { readonly added: readonly string[]; readonly skipped: readonly string[] } | { readonly error: string };
}

// Changes to a record show at once. They answer the saved record, or null when it could not be saved yet: it is tried again.

export interface GlossaryStore {
  /** The living entry of that word, or a new one. null when nothing usable was selected or the new one could not be saved. */
  sendTerm(
    selection: string,
    firstSeenDocId?: string,
  ): Promise<{ readonly entry: GlossaryEntry; readonly created: boolean } | null>;
  updateEntry(id: string, patch: GlossaryPatch): Promise<GlossaryEntry | null>;
  trashEntry(id: string): Promise<void>;
  mergeInto(targetId: string, sourceId: string): Promise<void>;
  openView(selectedId?: string): void;
  selectEntry(id: string | null): void;
  closeView(): void;
}

export interface GlossaryPatch {
  readonly term?: string;
  readonly aliases?: readonly string[];
  readonly category?: string;
  /** null removes the link to the ficha. */
  readonly bibleNodeId?: string | null;
  readonly definition?: SceneContent | null;
}

export interface NotesStore {
  /** Its card opens at once, and only its file waits for the disk. */
  addNote(docId: string, text?: string): Note;
  /** Another computer may have written in it since its text was the one `before`: then both stay. */
  updateNote(
    id: string,
    patch: { readonly text?: string; readonly resolved?: boolean },
    before?: string,
  ): Promise<Note | null>;
  /** Also closes the card. */
  deleteNote(id: string): Promise<void>;
  openNote(id: string | null): void;
}

export interface BookmarksStore {
  /** Its card opens at once, and only its file waits for the disk. */
  addBookmark(docId: string, name?: string): Bookmark;
  /** `before` is as for a note. */
  renameBookmark(id: string, name: string, before?: string): Promise<Bookmark | null>;
  deleteBookmark(id: string): Promise<void>;
  openBookmark(id: string | null): void;
}

export interface AssetsStore {
  addFromDialog(): Promise<readonly AssetRecord[]>;
  addFontsFromDialog(): Promise<readonly AssetRecord[]>;
  /** Files that were dropped on the page. */
  addFiles(files: readonly File[]): Promise<readonly AssetRecord[]>;
  rename(id: string, name: string): Promise<AssetRecord | null>;
  setTags(id: string, tags: readonly string[]): Promise<AssetRecord | null>;
  remove(id: string): Promise<void>;
}

export interface BoardsStore {
  /** Empty when no data is given. The author goes on in it at once, however long the disk takes. */
  create(kind: BoardKind, name: string, data?: object): Board;
  /** Changes under one `key` in quick succession are one step back. */
  update(id: string, data: object, key?: string): Promise<void>;
  undo(id: string): Promise<void>;
  redo(id: string): Promise<void>;
  rename(id: string, name: string): Promise<void>;
  /** The notice about it offers the way back. */
  remove(id: string): Promise<void>;
  restore(id: string): Promise<void>;
}

/** What the author wrote on the pages, from opening a scene there to leaving it. */
export interface StoryPiece {
  readonly nodeId: string;
  readonly before: SceneContent;
  readonly after: SceneContent;
}

export interface LayoutsStore {
  /** The living layout of a book, or a new one in a page format. null when it could not be saved. */
  bring(bookId: string, preset?: string): Promise<LayoutRecord | null>;
  /**
   * The author can take a change back, unless it is told to leave no `history`: such a one follows from the text. One that is
   * part of a larger step is remembered with it. A change that gives back the very same bundle is none.
   */
  update(
    id: string,
    change: (bundle: LayoutBundle) => LayoutBundle,
    options?: { readonly history?: boolean | "part" },
  ): Promise<void>;
  /** A step for something done on the pages that is no change of the layout, such as a piece of writing. */
  remember(id: string, step: Step): void;
  undo(id: string): Promise<void>;
  redo(id: string): Promise<void>;
  /** The text of the book as it stands. null when a scene can't be read, which the notice names, or without a project. */
  loadSource(layout: LayoutRecord): Promise<ManuscriptSource | null>;
  rename(id: string, title: string): Promise<void>;
  /** The notice about it offers the way back. */
  remove(id: string): Promise<void>;
  restore(id: string): Promise<void>;
}

/** Copies of the project outside its folder, and files made from it. */
export interface SecurityStore {
  load(): Promise<void>;
  chooseFolder(): Promise<void>;
  clearFolder(): Promise<void>;
  setOptions(options: Partial<Pick<BackupSettings, "intervalMinutes" | "keep">>): Promise<void>;
  backupNow(): Promise<void>;
  reveal(which: "project" | "backups"): Promise<void>;
  exportDocx(rootId: string | null): Promise<Exported<DocxExportResult>>;
  exportScenesDocx(sceneIds: readonly string[], title: string): Promise<Exported<DocxExportResult>>;
  exportGlossaryDocx(options: { readonly onlyDefined: boolean }): Promise<Exported<DocxExportResult>>;
  exportPdf(job: PdfJob, onProgress?: (progress: PdfProgress) => void): Promise<Exported<PdfExportResult>>;
}

/** Find and replace in the whole book. Its dialog shows while the state's `replacer` is set. */
export interface Replacer {
  open(initial?: Partial<ReplaceRequest>): void;
  close(): void;
  setRequest(patch: Partial<ReplaceRequest>): void;
  toggleScene(nodeId: string): void;
  setAllIncluded(included: boolean): void;
  apply(): Promise<void>;
  /** Gives the scenes their texts from before back. */
  undo(replaced: ReplaceResult): Promise<void>;
}

/** Brings in a folder of texts written elsewhere. Its dialog shows while the state's `importer` is set. */
export interface Importer {
  /** Asks for the folder first. */
  open(): Promise<void>;
  setSettings(patch: Partial<ImportSettings>): void;
  toggleFile(path: string): void;
  setAllIncluded(included: boolean): void;
  toggleSplit(path: string): void;
  start(): Promise<void>;
  /** It ends by itself soon after, and what it has imported stays. */
  cancel(): Promise<void>;
  /** Does nothing while an import runs. */
  close(): void;
}

/** Italics for the words of the glossary throughout the manuscript. What goes wrong as a whole is thrown, for the dialog to tell. */
export interface GlossaryItalic {
  preview(): Promise<GlossaryItalicPreview>;
  apply(entryIds: readonly string[], nodeIds: readonly string[]): Promise<ReplaceResult>;
}
