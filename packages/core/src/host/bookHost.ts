import type {
  AssistantConfigChange,
  AssistantLogEntry,
  AssistantReply,
  AssistantRequest,
  AssistantStatus,
} from "../assistant/assistant";
import type { BackupCopy, BackupSettings, BackupState, CopyScene } from "../backup/backupState";
import type { Board } from "../boards/board";
import type { CompileOptions, CompileResult, DocxExportResult } from "../export/exportResult";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import type { ImportScan } from "../import/importScan";
import type { LayoutRecord } from "../layout/layoutRecord";
import type { PdfExportResult, PdfJob } from "../layout/pdfJob";
import type { Bookmark, Note } from "../notes/note";
import type { RecordVersion } from "../record/entityMeta";
import type { ReplacePreview, ReplaceRequest, ReplaceResult } from "../replace/replaceRequest";
import type { BlocksChange } from "../scene/changedBlocks";
import type { AssetIntakeResult } from "../store/assetIntake";
import type { AssetRecord, DocumentRecord, ProjectManifest, SnapshotRef } from "../store/records";
import type {
  DocumentBackupRef,
  Duplication,
  LoadedImage,
  ProjectSession,
  RecentProject,
  UnsavedWork,
  WritingPlace,
} from "../store/session";
import type { SearchResult } from "../text/searchResult";

/**
 * What the interface asks of the back end about the projects and the open one. Screens, channels and handlers take their types from here.
 * null as an answer means that the author cancelled a dialog, or that there is nothing to say.
 */
export interface BookHost {
  recentProjects(): Promise<readonly RecentProject[]>;
  removeRecentProject(path: string): Promise<readonly RecentProject[]>;
  createProject(title: string): Promise<ProjectSession | null>;
  openProjectDialog(): Promise<ProjectSession | null>;
  closeProject(): Promise<void>;
  duplicateProject(path: string): Promise<Duplication>;
  archiveProject(path: string, archived: boolean): Promise<readonly RecentProject[]>;
  setProjectSeries(path: string, series: string | null): Promise<readonly RecentProject[]>;
  moveProjectInSeries(path: string, direction: -1 | 1): Promise<readonly RecentProject[]>;
  renameProjectSeries(from: string, to: string): Promise<readonly RecentProject[]>;

  saveManifest(manifest: ProjectManifest, expectedRev: number): Promise<ProjectManifest>;
  loadDocument(id: string): Promise<DocumentRecord>;
  saveDocument(document: DocumentRecord, expectedRev: number): Promise<DocumentRecord>;
  /** What the disk holds of a scene now; null without a file. */
  documentVersion(id: string): Promise<RecordVersion | null>;
  /** A shared drive may have put other texts beside those of the project. Answers the files in which they stand now. */
  takeInCopies(): Promise<readonly string[]>;
  /** The folders of notes, words, maps and the like in which somebody else has written. It takes long where they are many. */
  foldersWithNews(): Promise<readonly string[]>;
  /** What is typed between two saves. It comes back with the project when the window breaks down. */
  keepTyped(place: WritingPlace, change: BlocksChange, seen: RecordVersion): Promise<void>;
  /** The next opening of the project gives it back, also after a crash. */
  keepPlace(place: WritingPlace): Promise<void>;
  /** All that the project's disk refuses at the moment. The next opening gives it back, also after a crash. */
  keepUnsaved(work: UnsavedWork): Promise<void>;
  rebuildSearchIndex(): Promise<void>;
  setSpellWords(words: readonly string[]): Promise<void>;

  assistantStatus(): Promise<AssistantStatus>;
  assistantConfigure(change: AssistantConfigChange): Promise<AssistantStatus>;
  assistantClearKey(): Promise<AssistantStatus>;
  assistantRun(request: AssistantRequest): Promise<AssistantReply>;
  assistantLog(): Promise<readonly AssistantLogEntry[]>;

  getBackupState(): Promise<BackupState>;
  listBackupCopies(): Promise<readonly BackupCopy[]>;
  listCopyScenes(copyName: string): Promise<readonly CopyScene[]>;
  loadCopyScene(copyName: string, nodeId: string): Promise<DocumentRecord>;
  chooseBackupFolder(): Promise<BackupState | null>;
  clearBackupFolder(): Promise<BackupState>;
  setBackupOptions(options: Partial<Pick<BackupSettings, "intervalMinutes" | "keep">>): Promise<BackupState>;
  runBackupNow(): Promise<BackupState>;
  revealFolder(which: "project" | "backups"): Promise<void>;

  exportDocx(rootId: string | null): Promise<DocxExportResult | null>;
  exportScenesDocx(sceneIds: readonly string[], title: string): Promise<DocxExportResult | null>;
  compileBook(options: CompileOptions): Promise<CompileResult | null>;
  exportGlossaryDocx(options: { readonly onlyDefined: boolean }): Promise<DocxExportResult | null>;
  /** Pages of a PDF that is still to be asked for; it names them by what comes back. */
  sendPdfPages(markup: string): Promise<string>;
  exportPdf(job: PdfJob): Promise<PdfExportResult | null>;

  listBoards(): Promise<readonly Board[]>;
  listLayouts(): Promise<readonly LayoutRecord[]>;
  saveLayout(layout: LayoutRecord, expectedRev: number): Promise<LayoutRecord>;
  saveBoard(board: Board, expectedRev: number): Promise<Board>;
  listAssets(): Promise<readonly AssetRecord[]>;
  addImages(): Promise<AssetIntakeResult | null>;
  addFonts(): Promise<AssetIntakeResult | null>;
  addImageBytes(name: string, bytes: Uint8Array): Promise<AssetRecord>;
  saveAsset(asset: AssetRecord, expectedRev: number): Promise<AssetRecord>;
  loadImage(id: string): Promise<LoadedImage>;
  /** A small copy of it, for lists. */
  loadPreview(id: string): Promise<LoadedImage>;
  listBookmarks(): Promise<readonly Bookmark[]>;
  saveBookmark(bookmark: Bookmark, expectedRev: number): Promise<Bookmark>;
  listNotes(): Promise<readonly Note[]>;
  glossaryOccurrences(forms: readonly string[]): Promise<readonly SearchResult[]>;
  saveNote(note: Note, expectedRev: number): Promise<Note>;
  listGlossary(): Promise<readonly GlossaryEntry[]>;
  saveGlossaryEntry(entry: GlossaryEntry, expectedRev: number): Promise<GlossaryEntry>;

  previewReplace(request: ReplaceRequest): Promise<ReplacePreview>;
  applyReplace(request: ReplaceRequest, nodeIds: readonly string[]): Promise<ReplaceResult>;
  listSnapshots(documentId: string): Promise<readonly SnapshotRef[]>;
  loadSnapshot(documentId: string, snapshotId: string): Promise<DocumentRecord>;
  listBackups(documentId: string): Promise<readonly DocumentBackupRef[]>;
  loadBackup(documentId: string, name: string): Promise<DocumentRecord>;
  createSnapshot(documentId: string, label: string): Promise<SnapshotRef>;

  pickImportFolder(): Promise<string | null>;
  scanImportFolder(path: string): Promise<ImportScan>;
  cancelImport(): Promise<void>;
}
