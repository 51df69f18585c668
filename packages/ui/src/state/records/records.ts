import {
  type EntityMeta,
  isDeleted,
  isSame,
  mergeFields,
  type UnsavedRecord,
  type UnsavedWork,
  writtenOrDeleted,
} from "@marlevo/core";
import type { ControllerDeps, RecordKind } from "../project/controllerDeps";
import { createDelay } from "../project/delay";
import { isNamed, RETRY_DELAY_MS } from "../project/failure";
import { createSerialQueue } from "../project/serialQueue";

interface RecordsDeps<T> extends Pick<ControllerDeps, "showSaveStates" | "unsaved"> {
  readonly kind: RecordKind;
  /** As the state holds them. */
  readonly get: () => readonly T[];
  readonly set: (records: readonly T[]) => void;
  readonly list: () => Promise<readonly T[]>;
  readonly save: (record: T, expectedRev: number) => Promise<T>;
  readonly tellLoadFailed: (error: unknown) => void;
  /** The result takes back what was told, once the record is saved after all. */
  readonly tellSaveFailed: (error: unknown) => () => void;
  /** Takes away what the disk may refuse a record for, whenever it is tried. */
  readonly mend?: (record: T) => T;
  /** Told what another device wrote, and what becomes of it with the changes made here laid over it. */
  readonly onConflict?: (theirs: T, merged: T) => Promise<void>;
}

/**
 * One kind of records, such as the notes. Changes show at once and are saved one after another;
 * what could not be saved stays as the author left it and is tried again.
 */
export function createRecords<T extends EntityMeta>(deps: RecordsDeps<T>) {
  const { get, set, list, save } = deps;
  const queue = createSerialQueue();
  const later = createDelay(() => saveAll().catch(() => {}));
  /** By record, so that they can be made again on what another device wrote. */
  const unsaved = new Map<string, readonly Change<T>[]>();
  /** What the disk has of those. */
  const agreed = new Map<string, T>();
  /** As they were sent when a save failed: a disk may take one all the same. */
  const inDoubt = new Map<string, ReadonlySet<T>>();
  /** Open on the screen, and whether another device has deleted it since. */
  const open = new Map<string, boolean>();
  let project = 0;
  let hasFailed = false;
  let takeBackNotice = () => {};

  async function load(): Promise<void> {
    const own = project;
    try {
      const records = await list();
      if (own !== project) return;
      const here = new Set(get().map((record) => record.id)); // made while the list was on its way
      set([...records.filter((record) => !here.has(record.id)), ...get()]);
    } catch (error) {
      if (own === project) deps.tellLoadFailed(error);
    }
  }

  /** Another device has written some of them. Those with unsaved changes stay as they are: their save will tell. */
  function readAgain(): Promise<void> {
    const own = project;
    return queue.run(async () => {
      const onDisk = new Map((await list()).map((record) => [record.id, record]));
      if (own !== project) return;
      const isKept = (record: T) => {
        const there = onDisk.get(record.id);
        if (unsaved.has(record.id) || !there || there.rev < record.rev) return true;
        if (there.rev === record.rev && there.updatedAt === record.updatedAt) return true; // a drive may bring another with that revision
        const isTakenAway = open.has(record.id) && isDeleted(there) && !isDeleted(record);
        if (isTakenAway) open.set(record.id, true);
        return isTakenAway;
      };
      const kept = new Map(get().flatMap((record) => (isKept(record) ? [[record.id, record]] : [])));
      set([...new Map([...onDisk, ...kept]).values()]);
    });
  }

  /**
   * The author may write in it until the result is called. When another device deletes it meanwhile, it stays that long, and for
   * good once more is written in it.
   */
  function keepOpen(id: string): () => void {
    open.set(id, false);
    return () => {
      const isTakenAway = open.get(id);
      open.delete(id);
      if (isTakenAway) readAgain().catch(() => {}); // its next save will tell
    };
  }

  function reset(): void {
    project++;
    open.clear();
    later.stop();
    unsaved.clear();
    agreed.clear();
    inDoubt.clear();
    showState();
    set([]);
  }

  function showState(): void {
    if (unsaved.size === 0) hasFailed = false;
    deps.showSaveStates(deps.kind, unsaved.size === 0 ? [] : [hasFailed ? "error" : "saving"]);
  }

  function find(id: string): T | undefined {
    return get().find((record) => record.id === id);
  }

  /** A record that is not in the trash. */
  function findLive(id: string): T | undefined {
    const record = find(id);
    return record?.deletedAt === null ? record : undefined;
  }

  function put(record: T): void {
    const records = get();
    const index = records.findIndex(({ id }) => id === record.id);
    set(index < 0 ? [...records, record] : records.with(index, record));
  }

  /** A new record that shows once the disk has it. */
  function add(make: () => Promise<T>): Promise<T | null> {
    const own = project;
    return queue.run(async () => {
      try {
        const record = await make();
        if (own === project) put(record);
        return record;
      } catch (error) {
        deps.tellSaveFailed(error);
        return null;
      }
    });
  }

  /** A new record that the author writes in at once, however long the disk takes. */
  function begin(record: T): T {
    put(record);
    void saveSoon(record.id, (begun) => begun);
    return record;
  }

  /** Answers the record as saved, or null when there is none alive or the disk does not have the change yet. */
  async function change(id: string, edit: Change<T>): Promise<T | null> {
    const record = findLive(id);
    return record ? changeRecord(record, edit) : null;
  }

  async function changeRecord(record: T, edit: Change<T>): Promise<T | null> {
    const { id } = record;
    const changed = edit(record);
    if (changed === record) return record;
    if (!agreed.has(id)) agreed.set(id, record);
    put(changed);
    return saveSoon(id, edit);
  }

  function saveSoon(id: string, edit: Change<T>): Promise<T | null> {
    unsaved.set(id, [...(unsaved.get(id) ?? []), edit]);
    showState();
    return queue.run(() => saveChanged(id)).catch(() => null);
  }

  function remove(id: string): Promise<T | null> {
    const deletedAt = new Date().toISOString();
    return change(id, (record) => ({ ...record, deletedAt }));
  }

  async function restore(id: string): Promise<T | null> {
    const record = find(id);
    return record ? changeRecord(record, (removed) => ({ ...removed, deletedAt: null })) : null;
  }

  async function saveAll(): Promise<void> {
    later.stop();
    await queue.run(async () => {});
    const results = await Promise.allSettled([...unsaved.keys()].map((id) => queue.run(() => saveChanged(id))));
    for (const result of results) if (result.status === "rejected") throw result.reason;
  }

  function isSaved(): boolean {
    return queue.isIdle() && unsaved.size === 0;
  }

  async function saveChanged(id: string): Promise<T | null> {
    const changes = unsaved.get(id);
    const sent = find(id);
    unsaved.delete(id);
    if (!changes || !sent) return sent ?? null; // it went along with the save before
    try {
      const saved = await save(sent, sent.rev);
      inDoubt.delete(id);
      const now = find(id);
      if (now) put(now === sent ? saved : { ...now, rev: saved.rev, updatedAt: saved.updatedAt });
      if (unsaved.has(id)) agreed.set(id, saved);
      else agreed.delete(id);
      if (unsaved.size === 0) takeBackNotice();
      showState();
      keepUnsaved();
      return saved;
    } catch (error) {
      unsaved.set(id, [...changes, ...(unsaved.get(id) ?? [])]);
      const isConflict = isNamed(error, "RevisionConflictError");
      if (!isConflict) inDoubt.set(id, new Set([...(inDoubt.get(id) ?? []), sent]));
      const failure = isConflict ? await layOver(id, error) : error;
      if (!failure) return saveChanged(id);
      if (!hasFailed) takeBackNotice = deps.tellSaveFailed(failure); // the next try must not push aside what else went wrong
      hasFailed = true;
      showState();
      keepUnsaved();
      later.start(RETRY_DELAY_MS);
      throw failure;
    }
  }

  function keepUnsaved(): void {
    if (!hasFailed && unsaved.size > 0) return; // what the last session left there stays until all of it is saved
    const refused = get().filter(({ id }) => unsaved.has(id));
    deps.unsaved.keepRecords(
      deps.kind,
      refused.map((record) => ({ onDisk: agreed.get(record.id) ?? null, record })),
    );
  }

  /** What the disk refused until the last session ended. It is saved as if the author had just written it. */
  function takeUp({ records }: UnsavedWork): void {
    for (const { onDisk, record: refused } of (records[deps.kind] ?? []) as readonly UnsavedRecord<T>[]) {
      const record = deps.mend?.(refused) ?? refused;
      if (onDisk) agreed.set(record.id, onDisk);
      put(record);
      // Where the other version is kept beside it, this one stays as it is.
      const over = (theirs: T) => (deps.onConflict ? record : mergeFields(onDisk ?? {}, record, theirs));
      void saveSoon(record.id, (theirs) => ({ ...over(theirs), rev: theirs.rev, updatedAt: theirs.updatedAt }));
    }
  }

  /**
   * Another device has written the record: what was changed here is changed again on its version, and what was written in it here
   * wins over a deletion there. Answers what stood in the way.
   */
  async function layOver(id: string, conflict: Error): Promise<unknown> {
    try {
      const theirs = (await list()).find((record) => record.id === id);
      if (!theirs) return conflict;
      const ours = find(id);
      const { rev, updatedAt } = theirs;
      const isOurs = [...(inDoubt.get(id) ?? [])].some((sent) => isSame({ ...sent, rev, updatedAt }, theirs));
      if (ours && isOurs) {
        put({ ...ours, rev, updatedAt });
        return null;
      }
      if (ours && isDeleted(theirs)) {
        put({ ...writtenOrDeleted(agreed.get(id) ?? null, ours, theirs), rev: theirs.rev });
        return null;
      }
      const merged = () => (unsaved.get(id) ?? []).reduce((record, edit) => edit(record), theirs);
      await deps.onConflict?.(theirs, merged());
      put(merged());
      return null;
    } catch (error) {
      return error;
    }
  }

  return {
    load,
    takeUp,
    readAgain,
    keepOpen,
    reset,
    findLive,
    put,
    add,
    begin,
    change,
    remove,
    restore,
    saveAll,
    isSaved,
    run: queue.run,
  };
}

type Change<T> = (record: T) => T;

export type Records<T extends EntityMeta> = ReturnType<typeof createRecords<T>>;
