export type SyncRecordKind =
  "manifest" | "doc" | "note" | "bookmark" | "glossary" | "board" | "layout" | "asset-meta" | "snapshot";

/** One record that changed both here and in the cloud, with both texts whole. */
export interface SyncConflict {
  readonly id: string;
  readonly relPath: string;
  readonly kind: SyncRecordKind;
  readonly title: string;
  /** Only for scenes. */
  readonly nodeId?: string;
  readonly localRev: number;
  readonly localUpdatedAt: string;
  readonly localSha256: string;
  readonly localPayload: string;
  readonly cloudRev: number;
  readonly cloudUpdatedAt: string;
  readonly cloudSha256: string;
  readonly cloudPayload: string;
  readonly cloudDeviceId: string;
  readonly detectedAt: string;
}

export type SyncConflictChoice = "keep-local" | "keep-cloud" | "keep-both";

/** What one sync run did. */
export interface SyncResult {
  readonly projectId: string;
  readonly syncedAt: string;
  readonly pushedRecords: readonly string[];
  readonly pulledRecords: readonly string[];
  readonly pushedAssets: readonly string[];
  readonly pulledAssets: readonly string[];
  readonly mergedManifest: boolean;
  readonly conflicts: readonly SyncConflict[];
  readonly blocked: readonly SyncBlockedItem[];
}

/** A file that stays where it is for now; the rest of the book syncs all the same. */
export interface SyncBlockedItem {
  readonly relPath: string;
  /** Of a scene, or of the book for its outline. */
  readonly title?: string;
  readonly reason:
    | "project-limit-reached"
    | "asset-too-large"
    | "record-too-large"
    | "record-damaged"
    | "quota-exceeded"
    | "not-sent"
    | "not-received";
  /** For the author. */
  readonly detail: string;
}
