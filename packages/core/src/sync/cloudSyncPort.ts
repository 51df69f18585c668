import type { CloudProjectSummary } from "./cloudStatus";
import type { CloudQuota } from "./quota";
import type { SyncRecordKind } from "./syncConflict";

/** A record as the cloud lists it: everything but its text. */
export interface SyncRecordHeader {
  readonly relPath: string;
  readonly kind: SyncRecordKind;
  readonly rev: number;
  readonly updatedAt: string;
  readonly deletedAt: string | null;
  /** Of the text's UTF-8 bytes, in hexadecimal. */
  readonly sha256: string;
  readonly sizeBytes: number;
  readonly deviceId: string;
}

export interface SyncRecord extends SyncRecordHeader {
  /** The whole text of the record's file. */
  readonly payload: string;
  /** The cloud's own mark of what it holds, as read there. */
  readonly version?: string;
}

/** The bytes of a picture or a font. */
export interface SyncAssetRef {
  readonly relPath: string;
  readonly assetId: string;
  readonly ext: string;
  readonly mime: string;
  readonly sizeBytes: number;
  /** Empty when the cloud does not know it. */
  readonly sha256: string;
  readonly updatedAt: string;
}

/**
 * One account's cloud, as the sync sees it. A listing is whole or fails: whatever it lacked would be uploaded
 * over what lies there. A write lands whole or fails.
 */
export interface CloudSyncPort {
  getQuota(): Promise<CloudQuota>;
  updateQuotaUsage(usedBytes: number, syncedProjectCount: number): Promise<void>;
  /** Also the deleted ones. */
  listProjects(): Promise<readonly CloudProjectSummary[]>;
  /** null when the account has no such project. */
  getProject(projectId: string): Promise<CloudProjectSummary | null>;
  upsertProjectSummary(summary: CloudProjectSummary): Promise<void>;
  listRecordHeaders(projectId: string): Promise<readonly SyncRecordHeader[]>;
  /** null when the cloud holds no such record. */
  getRecord(projectId: string, relPath: string): Promise<SyncRecord | null>;
  /** False: the cloud no longer holds what was `seen` there, and keeps what took its place. */
  putRecord(projectId: string, record: SyncRecord, seen: SyncRecord | null): Promise<boolean>;
  listAssets(projectId: string): Promise<readonly SyncAssetRef[]>;
  uploadAsset(projectId: string, asset: SyncAssetRef, bytes: Uint8Array): Promise<void>;
  downloadAsset(projectId: string, relPath: string): Promise<Uint8Array>;
}
