import type { CloudQuota } from "./quota";

export type SyncSummaryState = "disabled" | "idle" | "syncing" | "conflict" | "quota-exceeded" | "offline" | "error";

export interface SyncSummary {
  readonly state: SyncSummaryState;
  readonly lastSyncedAt: string | null;
  readonly pendingCount: number;
  readonly conflictCount: number;
  readonly message?: string;
}

export interface CloudStatus {
  /** False: this computer knows no cloud service, so nothing but a word about it can be offered. */
  readonly isConfigured: boolean;
  readonly signedIn: boolean;
  readonly uid: string | null;
  readonly email: string | null;
  readonly displayName: string | null;
  readonly emailVerified: boolean;
  readonly quota: CloudQuota | null;
  readonly projectSyncEnabled: boolean;
  /** The open project was last synced with another account. The author is asked before it goes up to this one. */
  readonly isOfOtherAccount: boolean;
  /** The open project is a book of the account's, and its folder may be a copy. Nothing goes up before the author says so. */
  readonly isOfOtherFolder: boolean;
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
