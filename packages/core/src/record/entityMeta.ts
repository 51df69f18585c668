import { newId } from "./id";

/** The fields every stored record starts with, in the order of its file. */
export interface EntityMeta {
  readonly id: string;
  readonly createdAt: string;
  readonly updatedAt: string;
  /** 0 until the first save; the store raises it with every save. */
  readonly rev: number;
  /** Deleted records keep their file and their place; only this time tells them apart. */
  readonly deletedAt: string | null;
  readonly schemaVersion: 1;
}

export type RecordVersion = Pick<EntityMeta, "rev" | "updatedAt">;

export function createMeta(now = new Date(), id = newId()): EntityMeta {
  const time = now.toISOString();
  return { id, createdAt: time, updatedAt: time, rev: 1, deletedAt: null, schemaVersion: 1 };
}

/** One that still counts on: with any other number no save would follow, or none could tell that it comes too late. */
export function isRev(value: unknown): value is number {
  return Number.isInteger(value) && Number(value) >= 0 && Number(value) < 1e15;
}

/** As a file from anywhere holds it. */
export function readRev(stored: unknown): number {
  return isRev(stored) ? stored : 1;
}

export function touch<T extends EntityMeta>(record: T, now = new Date()): T {
  return { ...record, updatedAt: now.toISOString(), rev: record.rev + 1 };
}

export function markDeleted<T extends EntityMeta>(record: T, now = new Date()): T {
  return { ...touch(record, now), deletedAt: now.toISOString() };
}

export function restore<T extends EntityMeta>(record: T, now = new Date()): T {
  return { ...touch(record, now), deletedAt: null };
}

export function isDeleted(record: Pick<EntityMeta, "deletedAt">): boolean {
  return record.deletedAt !== null;
}
