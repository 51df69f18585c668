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
  BlocksChange,
  Board,
  Bookmark,
  ChapterAccess,
  CloudProjectSummary,
  CloudStatus,
  CompileOptions,
  CompileResult,
  CopyScene,
  DocumentBackupRef,
  DocumentRecord,
  DocxExportResult,
  Duplication,
  GlossaryEntry,
  ImportOptions,
  ImportResult,
  ImportScan,
  LayoutRecord,
  LoadedImage,
  MiradelaPublishInput,
  MiradelaWorkState,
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
  SyncConflict,
  SyncConflictChoice,
  SyncResult,
  WritingPlace,
} from "@marlevo/core";

/** What the page's title shows. */
export interface AppInfo {
  readonly name: string;
  readonly version: string;
  readonly platform: "win32" | "darwin" | "linux" | "other";
}

/**
 * Every question the page may ask and the answer it gets.
 * The bridge, the page's host and the handlers take their types from here, so a change on one side stops the others from compiling.
 * null as an answer means that the author cancelled a dialog, or that there is nothing to say.
 */
export interface Calls {
  "app:get-info": () => AppInfo;

  "project:recent-list": () => readonly RecentProject[];
  "project:recent-remove": (path: string) => readonly RecentProject[];
  "project:create": (title: string) => ProjectSession | null;
  "project:open-dialog": () => ProjectSession | null;
  "project:open-path": (path: string, takeOverLock: boolean) => ProjectSession;
  "project:close": () => null;
  "project:duplicate": (path: string) => Duplication;
  "project:archive": (path: string, archived: boolean) => readonly RecentProject[];
  "project:series": (path: string, series: string | null) => readonly RecentProject[];
  "project:series-move": (path: string, direction: -1 | 1) => readonly RecentProject[];
  "project:series-rename": (from: string, to: string) => readonly RecentProject[];
  "project:manifest-save": (manifest: ProjectManifest, expectedRev: number) => ProjectManifest;
  "project:document-load": (id: string) => DocumentRecord;
  "project:document-save": (document: DocumentRecord, expectedRev: number) => DocumentRecord;
  /** For the text saved last: only what changed since then travels. null when the whole text has to come after all. */
  "project:document-change": (id: string, change: BlocksChange, expectedRev: number) => RecordVersion | null;
  "project:document-version": (id: string) => RecordVersion | null;
  "project:place-keep": (place: WritingPlace) => null;
  "project:snapshot-create": (documentId: string, label: string) => SnapshotRef;
  "project:snapshot-list": (documentId: string) => readonly SnapshotRef[];
  "project:snapshot-load": (documentId: string, snapshotId: string) => DocumentRecord;
  "project:backup-list": (documentId: string) => readonly DocumentBackupRef[];
  "project:backup-load": (documentId: string, name: string) => DocumentRecord;
  "project:replace-preview": (request: ReplaceRequest) => ReplacePreview;
  "project:replace-apply": (request: ReplaceRequest, nodeIds: readonly string[]) => ReplaceResult;

  "search:query": (query: string) => readonly SearchResult[];
  "search:rebuild": () => null;
  "spell:words": (words: readonly string[]) => null;

  "assistant:status": () => AssistantStatus;
  "assistant:configure": (change: AssistantConfigChange) => AssistantStatus;
  "assistant:clear-key": () => AssistantStatus;
  "assistant:run": (request: AssistantRequest) => AssistantReply;
  "assistant:log": () => readonly AssistantLogEntry[];

  "backup:state": () => BackupState;
  "backup:copies": () => readonly BackupCopy[];
  "backup:copy-scenes": (copyName: string) => readonly CopyScene[];
  "backup:copy-scene": (copyName: string, nodeId: string) => DocumentRecord;
  "backup:choose": () => BackupState | null;
  "backup:clear": () => BackupState;
  "backup:options": (options: Partial<Pick<BackupSettings, "intervalMinutes" | "keep">>) => BackupState;
  "backup:run": () => BackupState;
  "folder:reveal": (which: "project" | "backups") => null;

  "export:docx": (rootId: string | null) => DocxExportResult | null;
  "export:scenes-docx": (sceneIds: readonly string[], title: string) => DocxExportResult | null;
  "export:compile": (options: CompileOptions) => CompileResult | null;
  "export:glossary-docx": (options: { readonly onlyDefined: boolean }) => DocxExportResult | null;
  "export:pdf": (job: PdfJob) => PdfExportResult | null;

  "boards:list": () => readonly Board[];
  "boards:save": (board: Board, expectedRev: number) => Board;
  "layouts:list": () => readonly LayoutRecord[];
  "layouts:save": (layout: LayoutRecord, expectedRev: number) => LayoutRecord;
  "assets:list": () => readonly AssetRecord[];
  "assets:pick": () => AssetIntakeResult | null;
  "assets:add": (name: string, bytes: Uint8Array) => AssetRecord;
  "assets:save": (asset: AssetRecord, expectedRev: number) => AssetRecord;
  "assets:load": (id: string) => LoadedImage;
  "fonts:pick": () => AssetIntakeResult | null;
  "bookmarks:list": () => readonly Bookmark[];
  "bookmarks:save": (bookmark: Bookmark, expectedRev: number) => Bookmark;
  "notes:list": () => readonly Note[];
  "notes:save": (note: Note, expectedRev: number) => Note;
  "glossary:list": () => readonly GlossaryEntry[];
  "glossary:save": (entry: GlossaryEntry, expectedRev: number) => GlossaryEntry;
  "glossary:occurrences": (forms: readonly string[]) => readonly SearchResult[];

  "import:pick-folder": () => string | null;
  "import:scan": (path: string) => ImportScan;
  "import:run": (path: string, options: ImportOptions) => ImportResult;
  "import:cancel": () => null;

  "cloud:status": () => CloudStatus;
  "cloud:sign-in-email": (email: string, password: string) => CloudStatus;
  "cloud:sign-up-email": (email: string, password: string, displayName: string) => CloudStatus;
  "cloud:sign-out": () => CloudStatus;
  "cloud:send-password-reset": (email: string) => null;
  "cloud:resend-verification": () => null;
  "cloud:refresh-account": () => CloudStatus;
  "cloud:list-projects": () => readonly CloudProjectSummary[];
  "cloud:set-project-enabled": (enabled: boolean) => CloudStatus;
  "cloud:sync-now": () => SyncResult | null;
  /** The folder of the downloaded book. The window opens it as any other, once its own texts are saved. */
  "cloud:pull-project": (projectId: string, title: string) => { readonly path: string } | null;
  "cloud:list-conflicts": () => readonly SyncConflict[];
  "cloud:resolve-conflict": (
    conflictId: string,
    choice: SyncConflictChoice,
  ) => { readonly resolvedPath: string; readonly createdCopyNodeId?: string };

  "miradela:load-state": (workId: string) => MiradelaWorkState | null;
  "miradela:publish": (input: MiradelaPublishInput) => MiradelaWorkState;
  "miradela:invite-reader": (
    workId: string,
    email: string,
    name: string,
    allowedChapters: ChapterAccess,
  ) => MiradelaWorkState;
  "miradela:update-reader": (
    workId: string,
    readerKey: string,
    source: "invite" | "application",
    status: "active" | "revoked",
    allowedChapters: ChapterAccess,
  ) => MiradelaWorkState;
}

export type CallChannel = keyof Calls;
