export interface CloudQuota {
  readonly usedBytes: number;
  readonly syncedProjectCount: number;
}

export type SyncSummaryState = "disabled" | "idle" | "syncing" | "conflict" | "quota-exceeded" | "offline" | "error";

export interface SyncSummary {
  readonly state: SyncSummaryState;
  readonly lastSyncedAt: string | null;
  readonly pendingCount: number;
  readonly conflictCount: number;
  readonly message?: string;
}

export interface CloudStatus {
  readonly signedIn: boolean;
  readonly uid: string | null;
  readonly email: string | null;
  readonly displayName: string | null;
  readonly emailVerified: boolean;
  readonly quota: CloudQuota | null;
  readonly projectSyncEnabled: boolean;
  readonly sync: SyncSummary;
}

/** One project of the account, as the account dialog lists it. */
export interface CloudProjectSummary {
  readonly projectId: string;
  readonly title: string;
  readonly language: string;
  readonly schemaVersion: number;
  readonly manifestRev: number;
  readonly updatedAt: string;
  readonly deletedAt: string | null;
  readonly assetBytes: number;
  readonly lastDeviceId: string;
}
