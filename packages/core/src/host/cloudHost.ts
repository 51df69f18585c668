import type { CloudProjectSummary, CloudStatus } from "../sync/cloudStatus";
import type { ChapterAccess, MiradelaPublishInput, MiradelaWorkState } from "../sync/miradela";
import type { SyncConflict, SyncConflictChoice, SyncResult } from "../sync/syncConflict";

/** The author's account, the sync of the open project and the reading showcase. */
export interface CloudHost {
  cloudStatus(): Promise<CloudStatus>;
  cloudSignInEmail(email: string, password: string): Promise<CloudStatus>;
  cloudSignUpEmail(email: string, password: string, displayName: string): Promise<CloudStatus>;
  cloudSignOut(): Promise<CloudStatus>;
  cloudSendPasswordReset(email: string): Promise<void>;
  cloudResendVerification(): Promise<void>;
  cloudRefreshAccount(): Promise<CloudStatus>;
  cloudListProjects(): Promise<readonly CloudProjectSummary[]>;
  /**
   * Refuses with an `UnknownBookError` when the cloud has such a book and this folder may be somebody else's copy of it, until
   * the author says that both are the same.
   */
  cloudSetProjectEnabled(enabled: boolean, isSameBook?: boolean): Promise<CloudStatus>;
  cloudSyncNow(): Promise<SyncResult | null>;
  /** The author comes back to the window: what another computer has sent meanwhile should be there before the first key. */
  cloudLookForNews(): Promise<void>;
  /**
   * Only downloads it; `openRecent` then opens its folder. Refuses with a `LostFolderError` when this computer had the book and
   * does not find it, until the author wants it `isAgain`.
   */
  cloudPullProject(projectId: string, title: string, isAgain?: boolean): Promise<{ readonly path: string } | null>;
  cloudListConflicts(): Promise<readonly SyncConflict[]>;
  cloudResolveConflict(
    conflictId: string,
    choice: SyncConflictChoice,
  ): Promise<{ readonly resolvedPath: string; readonly createdCopyNodeId?: string }>;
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
