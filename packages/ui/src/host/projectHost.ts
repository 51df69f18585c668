import type {
  AssetIntakeResult,
  AssetRecord,
  AssistantConfigChange,
  AssistantLogEntry,
  AssistantReply,
  AssistantRequest,
  AssistantStatus,
  BackupCopy,
  BackupSettings,
  BackupState,
  Board,
  Bookmark,
  CloudStatus,
  CompileOptions,
  CompileResult,
  ContextMenuProvider,
  CopyScene,
  DocumentBackupRef,
  DocumentRecord,
  DocxExportResult,
  Duplication,
  GlossaryEntry,
  ImportOptions,
  ImportProgress,
  ImportResult,
  ImportScan,
  LayoutRecord,
  LoadedImage,
  Note,
  PdfExportResult,
  PdfJob,
  ProjectManifest,
  ProjectSession,
  RecentProject,
  RecordVersion,
  ReplacePreview,
  ReplaceRequest,
  ReplaceResult,
  SearchResult,
  SnapshotRef,
  WritingPlace,
} from "@marlevo/core";
import type { CloudHost } from "./cloudHost";

/**
 * The interface's only view of the world outside its window. A host may have no cloud; screens then show nothing of it.
 * A failure carries the back end's message for the author and, for the four that callers tell apart, its name.
 */
export interface ProjectHost extends Partial<CloudHost> {
  recentProjects(): Promise<readonly RecentProject[]>;
  removeRecentProject(path: string): Promise<readonly RecentProject[]>;
  createProject(title: string): Promise<ProjectSession | null>;
  openProjectDialog(): Promise<ProjectSession | null>;
  openProject(path: string, options?: { readonly takeOverLock?: boolean }): Promise<ProjectSession>;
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
  /** The next opening of the project gives it back, also after a crash. */
  keepPlace(place: WritingPlace): Promise<void>;
  search(query: string): Promise<readonly SearchResult[]>;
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
  runImport(
    path: string,
    options: ImportOptions,
    onProgress: (progress: ImportProgress) => void,
  ): Promise<ImportResult>;
  cancelImport(): Promise<void>;
  setContextMenuProvider(provider: ContextMenuProvider): () => void;
  /** The window waits for the handler before it closes. After "unsaved" it stays open until the author asks again. */
  onBeforeClose(handler: () => Promise<"saved" | "unsaved">): () => void;
  /** The window stays after all, because something is unsaved or a save takes too long. */
  onStaysOpen(listener: () => void): () => void;
  /**
   * After the opening, a damaged record was read from one of its copies: the author may miss a few sentences.
   * The listener gets the ids of all such records since the opening.
   */
  onRestored?(listener: (ids: readonly string[]) => void): () => void;

  cloudSignInGoogle?(): Promise<CloudStatus>;
  onCloudStatusChange?(listener: (status: CloudStatus) => void): () => void;
}
