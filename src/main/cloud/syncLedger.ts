import {
  MANIFEST,
  type ProjectManifest,
  type SyncBlockedItem,
  type SyncConflict,
  type SyncedAsset,
  type SyncedRecord,
  type SyncRecordHeader,
  type SyncState,
} from "@marlevo/core";

/** What comes of one run, written down step by step. */
export function createSyncLedger(state: SyncState, syncedAt: string, manifest: ProjectManifest | null) {
  const records: Record<string, SyncedRecord> = { ...state.records };
  const assets: Record<string, SyncedAsset> = { ...state.assets };
  const sent: Record<string, string> = { ...state.sent };
  return {
    syncedAt,
    /** The outline as the run knows it best. */
    manifest,
    pushedRecords: [] as string[],
    pulledRecords: [] as string[],
    pushedAssets: [] as string[],
    pulledAssets: [] as string[],
    conflicts: [] as SyncConflict[],
    blocked: [] as SyncBlockedItem[],
    /** Records on which both sides agree now. */
    settled: new Set<string>(),
    mergedManifest: false,
    /** What the account's usage has yet to grow by. */
    addedBytes: state.uncountedBytes,
    /** Something changed under the run's hands, here or in the cloud. Another one takes it along. */
    isUnfinished: false,

    /** Noted before it goes out: the answer may never come. */
    send(relPath: string, sha256: string): void {
      sent[relPath] = sha256;
    },
    agree(relPath: string, { rev, sha256 }: Pick<SyncRecordHeader, "rev" | "sha256">, isPushed = false): void {
      const before = state.records[relPath];
      const known = before?.baseSha256 === sha256 ? before : undefined;
      const isOwn = isPushed || known?.isOwn;
      const since = (relPath !== MANIFEST && known?.syncedAt) || syncedAt;
      records[relPath] = { baseRev: rev, baseSha256: sha256, syncedAt: since, ...(isOwn && { isOwn }) };
      delete sent[relPath];
      this.settled.add(relPath);
    },
    agreeOnAsset(relPath: string, { sha256, sizeBytes, version }: Omit<SyncedAsset, "syncedAt">): void {
      assets[relPath] = { sha256, sizeBytes, syncedAt, version };
    },
    /** The cloud holds another text than the one that was put there. */
    takeBack(relPath: string): void {
      const before = state.records[relPath];
      if (before) records[relPath] = before;
      else delete records[relPath];
      this.settled.delete(relPath);
      this.isUnfinished = true;
    },
    revOf: (relPath: string) => records[relPath]?.baseRev ?? 0,
    hashOf: (relPath: string) => records[relPath]?.baseSha256,
    /** Of every text that was agreed on, or may have been. */
    hashes: () => new Set([...Object.values(records).map(({ baseSha256 }) => baseSha256), ...Object.values(sent)]),
    assetBytes: () => Object.values(assets).reduce((sum, { sizeBytes }) => sum + sizeBytes, 0),
    hasSent(): boolean {
      return this.pushedRecords.length + this.pushedAssets.length > 0;
    },
    stateAt(lastSyncedAt: string | null, uncountedBytes: number): SyncState {
      const lastSentAt = this.hasSent() ? syncedAt : state.lastSentAt;
      return { ...state, lastSyncedAt, lastSentAt, uncountedBytes, records, assets, sent };
    },
  };
}

export type SyncLedger = ReturnType<typeof createSyncLedger>;
