import { type Fields, isFiniteNumber, isRec, isText } from "../record/storedValues";
import type { FileVersion } from "../store/fileSystemPort";
import type { SyncRecordHeader } from "./cloudSyncPort";

/** What this device and the cloud last agreed on: the content of ".sync-state.json". */
export interface SyncState {
  readonly schemaVersion: 1;
  readonly projectId: string;
  readonly deviceId: string;
  /** Another account's cloud holds other texts, so what was agreed counts for this one alone. */
  readonly uid: string;
  readonly lastSyncedAt: string | null;
  /** When something went up last. A summary older than that does not tell the other devices of it. */
  readonly lastSentAt: string | null;
  /** What went up and is missing from the account's usage, since the line broke before it could be told. */
  readonly uncountedBytes: number;
  readonly records: Readonly<Record<string, SyncedRecord>>;
  readonly assets: Readonly<Record<string, SyncedAsset>>;
  /** The hashes of texts that went out and were not answered. They may have arrived all the same. */
  readonly sent: Readonly<Record<string, string>>;
}

export interface SyncedRecord {
  readonly baseRev: number;
  readonly baseSha256: string;
  /** Since when both sides have this text. Of the outline, when they last agreed on it. */
  readonly syncedAt: string;
  /** It was written on this device, so perhaps nobody else has ever had it. */
  readonly isOwn?: boolean;
}

export interface SyncedAsset {
  readonly sha256: string;
  readonly sizeBytes: number;
  readonly syncedAt: string;
  /** While the file keeps it, its bytes need no second look. */
  readonly version?: FileVersion;
}

export type SyncOwner = Pick<SyncState, "projectId" | "deviceId" | "uid">;

export function createEmptySyncState({ projectId, deviceId, uid }: SyncOwner): SyncState {
  return {
    schemaVersion: 1,
    projectId,
    deviceId,
    uid,
    lastSyncedAt: null,
    lastSentAt: null,
    uncountedBytes: 0,
    records: {},
    assets: {},
    sent: {},
  };
}

/** A damaged state, or that of another project or account, is none: whatever differs then is a conflict, and no text is lost. */
export function readSyncState(stored: unknown, owner: SyncOwner): SyncState {
  const empty = createEmptySyncState(owner);
  if (!isRec(stored) || stored.schemaVersion !== 1) return empty;
  if (stored.projectId !== owner.projectId || stored.uid !== owner.uid) return empty;
  return {
    ...empty,
    deviceId: isText(stored.deviceId) && stored.deviceId !== "" ? stored.deviceId : owner.deviceId,
    lastSyncedAt: isText(stored.lastSyncedAt) ? stored.lastSyncedAt : null,
    lastSentAt: isText(stored.lastSentAt) ? stored.lastSentAt : null,
    uncountedBytes: isFiniteNumber(stored.uncountedBytes) ? stored.uncountedBytes : 0,
    records: entriesOf(stored.records, isSyncedRecord),
    assets: entriesOf(stored.assets, isSyncedAsset),
    sent: entriesOf(stored.sent, isText),
  };
}

/** What the cloud has of the texts that were sent without an answer is agreed on: an author on a bad line has no conflict with themselves. */
export function withArrived(
  state: SyncState,
  cloudRecords: ReadonlyMap<string, Pick<SyncRecordHeader, "rev" | "sha256">>,
  syncedAt: string,
): SyncState {
  const records = { ...state.records };
  for (const [relPath, sent] of Object.entries(state.sent)) {
    const { rev, sha256 } = cloudRecords.get(relPath) ?? {};
    if (rev !== undefined && sha256 === sent) {
      records[relPath] = { baseRev: rev, baseSha256: sent, syncedAt, isOwn: true };
    }
  }
  return { ...state, records };
}

function entriesOf<T>(stored: unknown, isSound: (entry: unknown) => entry is T): Readonly<Record<string, T>> {
  if (!isRec(stored)) return {};
  return Object.fromEntries(Object.entries(stored).filter((entry): entry is [string, T] => isSound(entry[1])));
}

function isSyncedRecord(entry: unknown): entry is SyncedRecord {
  return isRec(entry) && isFiniteNumber(entry.baseRev) && typeof entry.baseSha256 === "string";
}

function isSyncedAsset(entry: unknown): entry is SyncedAsset {
  return isRec(entry) && isFiniteNumber((entry as Fields).sizeBytes) && typeof entry.sha256 === "string";
}
