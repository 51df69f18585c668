import type {
  BlocksChange,
  BookHost,
  CloudHost,
  FoundScenes,
  ImportOptions,
  ImportResult,
  ManifestDetails,
  NodesChange,
  ProjectSession,
  RecordVersion,
  SavedOutline,
} from "@marlevo/core";

/** What the page's title shows. */
export interface AppInfo {
  readonly name: string;
  readonly version: string;
  readonly platform: "win32" | "darwin" | "linux" | "other";
}

/** Every question the page may ask: what the screens ask, and below what travels in another shape. */
export interface PageCalls extends BookHost, CloudHost {
  getAppInfo(): Promise<AppInfo>;
  openProject(path: string, takeOverLock: boolean, asOwnBook?: boolean): Promise<ProjectSession>;
  searchProject(query: string): Promise<FoundScenes>;
  runImport(path: string, options: ImportOptions): Promise<ImportResult>;
  /** For the outline that both sides had last: of its nodes only those come that changed. null when the whole is needed. */
  saveManifestChange(details: ManifestDetails, nodes: NodesChange, expectedRev: number): Promise<SavedOutline | null>;
  /** For the text saved last: only what changed since then travels. null when the whole text has to come after all. */
  saveChange(id: string, change: BlocksChange, expectedRev: number): Promise<RecordVersion | null>;
}

/** The channel of each call. */
export const CHANNELS = {
  getAppInfo: "app:get-info",
  recentProjects: "project:recent-list",
  removeRecentProject: "project:recent-remove",
  createProject: "project:create",
  openProjectDialog: "project:open-dialog",
  openProject: "project:open-path",
  closeProject: "project:close",
  duplicateProject: "project:duplicate",
  archiveProject: "project:archive",
  setProjectSeries: "project:series",
  moveProjectInSeries: "project:series-move",
  renameProjectSeries: "project:series-rename",
  saveManifest: "project:manifest-save",
  saveManifestChange: "project:manifest-change",
  loadDocument: "project:document-load",
  saveDocument: "project:document-save",
  saveChange: "project:document-change",
  documentVersion: "project:document-version",
  takeInCopies: "project:copies-take-in",
  foldersWithNews: "project:folders-with-news",
  keepTyped: "project:typed-keep",
  keepPlace: "project:place-keep",
  keepUnsaved: "project:unsaved-keep",
  searchProject: "search:query",
  rebuildSearchIndex: "search:rebuild",
  setSpellWords: "spell:words",
  assistantStatus: "assistant:status",
  assistantConfigure: "assistant:configure",
  assistantClearKey: "assistant:clear-key",
  assistantRun: "assistant:run",
  assistantLog: "assistant:log",
  getBackupState: "backup:state",
  listBackupCopies: "backup:copies",
  listCopyScenes: "backup:copy-scenes",
  loadCopyScene: "backup:copy-scene",
  chooseBackupFolder: "backup:choose",
  clearBackupFolder: "backup:clear",
  setBackupOptions: "backup:options",
  runBackupNow: "backup:run",
  revealFolder: "folder:reveal",
  exportDocx: "export:docx",
  exportScenesDocx: "export:scenes-docx",
  compileBook: "export:compile",
  exportGlossaryDocx: "export:glossary-docx",
  sendPdfPages: "export:pdf-pages",
  exportPdf: "export:pdf",
  listBoards: "boards:list",
  listLayouts: "layouts:list",
  saveLayout: "layouts:save",
  saveBoard: "boards:save",
  listAssets: "assets:list",
  addImages: "assets:pick",
  addFonts: "fonts:pick",
  addImageBytes: "assets:add",
  saveAsset: "assets:save",
  loadImage: "assets:load",
  loadPreview: "assets:preview",
  listBookmarks: "bookmarks:list",
  saveBookmark: "bookmarks:save",
  listNotes: "notes:list",
  glossaryOccurrences: "glossary:occurrences",
  saveNote: "notes:save",
  listGlossary: "glossary:list",
  saveGlossaryEntry: "glossary:save",
  previewReplace: "project:replace-preview",
  applyReplace: "project:replace-apply",
  listSnapshots: "project:snapshot-list",
  loadSnapshot: "project:snapshot-load",
  listBackups: "project:backup-list",
  loadBackup: "project:backup-load",
  createSnapshot: "project:snapshot-create",
  pickImportFolder: "import:pick-folder",
  scanImportFolder: "import:scan",
  runImport: "import:run",
  cancelImport: "import:cancel",
  cloudStatus: "cloud:status",
  cloudSignInEmail: "cloud:sign-in-email",
  cloudSignUpEmail: "cloud:sign-up-email",
  cloudSignOut: "cloud:sign-out",
  cloudSendPasswordReset: "cloud:send-password-reset",
  cloudResendVerification: "cloud:resend-verification",
  cloudRefreshAccount: "cloud:refresh-account",
  cloudListProjects: "cloud:list-projects",
  cloudSetProjectEnabled: "cloud:set-project-enabled",
  cloudSyncNow: "cloud:sync-now",
  cloudLookForNews: "cloud:look-for-news",
  cloudPullProject: "cloud:pull-project",
  cloudListConflicts: "cloud:list-conflicts",
  cloudResolveConflict: "cloud:resolve-conflict",
  miradelaLoadState: "miradela:load-state",
  miradelaPublish: "miradela:publish",
  miradelaInviteReader: "miradela:invite-reader",
  miradelaUpdateReader: "miradela:update-reader",
} as const satisfies Record<keyof PageCalls, string>;

/**
 * The same questions by their channel, with what the back end answers.
 * The bridge, the page's host and the handlers take their types from here, so a change on one side stops the others from compiling.
 */
export type Calls = {
  readonly [M in keyof PageCalls as (typeof CHANNELS)[M]]: (
    ...args: Parameters<PageCalls[M]>
  ) => Told<Awaited<ReturnType<PageCalls[M]>>>;
};

export type CallChannel = keyof Calls;

/** An answer that says nothing travels as null. */
type Told<T> = undefined extends T ? null : T;
