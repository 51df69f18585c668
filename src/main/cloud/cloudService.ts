import type {
  ChapterAccess,
  CloudProjectSummary,
  CloudStatus,
  MiradelaPublishInput,
  MiradelaWorkState,
  SyncConflict,
  SyncConflictChoice,
  SyncResult,
} from "@marlevo/core";

/** The author's account, the sync of the open project and the reading showcase, as the page's calls need them. */
export interface CloudService {
  status(): Promise<CloudStatus>;
  signInEmail(email: string, password: string): Promise<CloudStatus>;
  signUpEmail(email: string, password: string, displayName?: string): Promise<CloudStatus>;
  signOut(): Promise<CloudStatus>;
  sendPasswordReset(email: string): Promise<void>;
  resendVerification(): Promise<void>;
  refreshAccount(): Promise<CloudStatus>;

  /** null when no project is open. */
  setActiveProject(path: string | null): Promise<void>;
  /** A project's file was saved; a sync follows once the author rests. */
  notifyLocalWrite(): void;
  setProjectSyncEnabled(enabled: boolean): Promise<CloudStatus>;
  /** null when no sync ran, or it failed; the status tells why. */
  syncNow(): Promise<SyncResult | null>;
  listCloudProjects(): Promise<readonly CloudProjectSummary[]>;
  /** Where this computer has the book already and syncs it; null when it does not. */
  folderOfCloudProject(projectId: string): Promise<string | null>;
  /** False when the folder holds no such book. One that does syncs from now on. */
  takeUpFolder(projectId: string, folder: string): Promise<boolean>;
  pullCloudProjectToFolder(projectId: string, folder: string): Promise<SyncResult>;
  listConflicts(): Promise<readonly SyncConflict[]>;
  resolveConflict(
    conflictId: string,
    choice: SyncConflictChoice,
  ): Promise<{ readonly resolvedPath: string; readonly createdCopyNodeId?: string }>;

  /** null when nobody is signed in. */
  miradelaLoadState(workId: string): Promise<MiradelaWorkState | null>;
  miradelaPublish(input: MiradelaPublishInput): Promise<MiradelaWorkState>;
  miradelaInviteReader(
    workId: string,
    email: string,
    name: string,
    allowedChapters: ChapterAccess,
  ): Promise<MiradelaWorkState>;
  miradelaUpdateReader(
    workId: string,
    readerKey: string,
    source: "invite" | "application",
    status: "active" | "revoked",
    allowedChapters: ChapterAccess,
  ): Promise<MiradelaWorkState>;
}
