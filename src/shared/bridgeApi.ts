import type { CloudStatus, ContextMenuProvider, ImportProgress } from "@marlevo/core";
import type { CallChannel, Calls } from "./calls";
import type { CloseAnswer } from "./events";
import type { IpcResult } from "./result";

/** The page's name for each call. */
export const BRIDGE_METHODS = {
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
  loadDocument: "project:document-load",
  saveDocument: "project:document-save",
  saveChange: "project:document-change",
  documentVersion: "project:document-version",
  keepPlace: "project:place-keep",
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
  cloudPullProject: "cloud:pull-project",
  cloudListConflicts: "cloud:list-conflicts",
  cloudResolveConflict: "cloud:resolve-conflict",
  miradelaLoadState: "miradela:load-state",
  miradelaPublish: "miradela:publish",
  miradelaInviteReader: "miradela:invite-reader",
  miradelaUpdateReader: "miradela:update-reader",
} as const satisfies Record<string, CallChannel>;

type BridgeCalls = {
  readonly [M in keyof typeof BRIDGE_METHODS]: (
    ...args: Parameters<Calls[(typeof BRIDGE_METHODS)[M]]>
  ) => Promise<Answer<(typeof BRIDGE_METHODS)[M]>>;
};

/** Only "app:get-info" answers without an envelope. */
export type Answer<C extends CallChannel> = C extends "app:get-info"
  ? ReturnType<Calls[C]>
  : IpcResult<ReturnType<Calls[C]>>;

/** The one object that the bridge publishes into the page, under the name `marlevo`. */
export interface BridgeApi extends BridgeCalls {
  onImportProgress(handler: (progress: ImportProgress) => void): () => void;
  onRestored(handler: (ids: readonly string[]) => void): () => void;
  /** A handler that fails counts as "unsaved". */
  onBeforeClose(handler: () => Promise<CloseAnswer>): () => void;
  onStaysOpen(handler: () => void): () => void;
  onCloudStatusChange(handler: (status: CloudStatus) => void): () => void;
  setContextMenuProvider(provider: ContextMenuProvider): () => void;
}
