import { type EntityMeta, readRev } from "../record/entityMeta";
import { isRec } from "../record/storedValues";
import * as kinds from "../store/recordKinds";
import type { SyncRecordKind } from "./syncConflict";

export interface SyncedFields extends Pick<EntityMeta, "rev" | "updatedAt" | "deletedAt"> {
  /** A text that is no such record, cut off or from elsewhere, must not take the place of one. */
  readonly isSound: boolean;
}

/** What the cloud wants to know of a record, read from the text of its file. */
export function readSyncedFields(kind: SyncRecordKind, text: string): SyncedFields {
  const record = parsed(text);
  const { rev, updatedAt, deletedAt } = isRec(record) ? record : {};
  return {
    rev: readRev(rev),
    updatedAt: typeof updatedAt === "string" ? updatedAt : new Date(0).toISOString(),
    deletedAt: typeof deletedAt === "string" ? deletedAt : null,
    isSound: isSound(kind, record),
  };
}

export function isSoundRecord(kind: SyncRecordKind, text: string): boolean {
  return isSound(kind, parsed(text));
}

function isSound(kind: SyncRecordKind, record: unknown): boolean {
  if (kind === "manifest") return kinds.isManifest(record);
  if (kind === "snapshot") return isRec(record) && isRec(record.ref) && kinds.isDocument(record.document);
  return STORED_AS[kind].isSound(record);
}

const STORED_AS = {
  doc: kinds.DOCUMENT,
  note: kinds.NOTE,
  bookmark: kinds.BOOKMARK,
  glossary: kinds.GLOSSARY_ENTRY,
  board: kinds.BOARD,
  layout: kinds.LAYOUT,
  "asset-meta": kinds.ASSET,
} as const;

function parsed(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
