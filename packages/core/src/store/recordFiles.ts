import { type EntityMeta, isRev, type RecordVersion, readRev } from "../record/entityMeta";
import { InvalidProjectError, ProjectAwayError, RevisionConflictError } from "../record/errors";
import { isId } from "../record/id";
import type { Backups } from "./backups";
import { inFileOrder } from "./fileQueue";
import type { FileSystemPort, FileVersion } from "./fileSystemPort";
import { joinPath } from "./joinPath";
import type { ProjectPaths, RecordFolder } from "./projectPaths";
import { setAside } from "./setAside";
import { readStoredJson, type StoredJson, timeInFileName, toFileText } from "./storedJson";

/** Where a record lies, and what tells a sound file from a damaged one. */
export interface RecordPlace<T extends EntityMeta> {
  readonly file: string;
  readonly backupsDir: string;
  readonly isSound: (value: unknown) => value is T;
  /** Takes out of a sound record the damage that one part of it has. */
  mend?(record: T): T;
  /** For records of which also the first piece is worth reading. */
  readonly readPiece?: (file: string) => unknown;
  /** The author's text in the record. */
  textOf?(record: T): string;
  readonly missingError: () => Error;
  readonly damagedError: (cause: unknown) => Error;
}

interface RecordFilesOptions {
  readonly fs: FileSystemPort;
  readonly paths: ProjectPaths;
  readonly now: () => Date;
  readonly backups: Backups;
  /** Called when a record had to come from one of its copies. */
  readonly onRestored: (file: string, id: string) => void;
  /** Called when a list has to leave out a record of which neither its file nor a copy can be read. */
  readonly onLost: (folder: RecordFolder, id: string, isStillDamaged: () => Promise<boolean>) => void;
}

/** Records with revisions: read with their copies to fall back on, written only over what the caller has seen. */
export function createRecordFiles(options: RecordFilesOptions) {
  const { fs, paths, now, backups, onRestored, onLost } = options;
  /** The sound files met so far. As long as a file keeps its version, its revision is known without reading it. */
  const met = new Map<string, MetFile>();
  /** The files of each folder as the last look found them. What is read meanwhile may be for somebody else than the author. */
  const looked = new Map<RecordFolder, ReadonlyMap<string, FileVersion>>();
  /**
   * When those were written that a file had with one revision: on a shared drive there may be several. It also puts older ones in
   * place, so the higher revisions stay known.
   */
  const timesMet = new Map<string, Map<number, Set<string>>>();
  /** When those were written that the last saves have replaced. Whatever else turns up in such a file was not made here. */
  const replaced = new Map<string, readonly string[]>();
  /** A copy is made of what a save replaces, so what was saved last in each file has none yet. */
  const uncopied = new Map<string, SavedRecord>();
  let copying: Promise<unknown> = Promise.resolve();
  /** Revisions that a disk took before it told of a failure, with the one that whoever saves again still goes by. */
  const untold = new Map<string, { readonly rev: number; readonly expectedRev: number }>();

  async function load<T extends EntityMeta>(place: RecordPlace<T>, isLookingAgain = false): Promise<T> {
    const version = await fs.versionOf(place.file); // before reading: a change in between then only costs another look
    const stored = await read(place, place.file);
    if (stored.state === "sound") {
      if (version !== null) meet(place.file, version, stored, isOwnWork(place.file, stored));
      return stored.value;
    }
    const rescued = await rescue(place, stored);
    if (rescued) {
      meetTime(place.file, rescued);
      onRestored(place.file, rescued.id);
      return rescued;
    }
    if (stored.state === "damaged") throw place.damagedError(stored.cause);
    // A folder that is away for a moment must not read as a scene that nobody has written in.
    await requireProjectFolder();
    if (isLookingAgain) throw place.missingError();
    return load(place, true);
  }

  /** Every record of a folder that can still be read. One whose file vanished is known by its copies: nothing here deletes files. */
  async function list<T extends EntityMeta>(
    folder: RecordFolder,
    placeOf: (id: string) => RecordPlace<T>,
    isWanted: (id: string) => boolean = () => true,
  ): Promise<readonly T[]> {
    const names = await fs.list(paths.folder(folder));
    const inFolder = names.flatMap((name) => (name.endsWith(".json") ? [name.slice(0, -".json".length)] : []));
    const copied = await fs.list(joinPath(paths.backupsDir, folder));
    const ids = [...new Set([...inFolder, ...copied])].filter((id) => isId(id) && isWanted(id));
    return inTurns(ids, (id) => {
      const place = placeOf(id);
      return load(place).catch((error) => {
        // Whoever looks again has not met the record: it is news until a list shows it.
        const isStillDamaged = async () => (await read(place, place.file)).state === "damaged";
        if (error instanceof InvalidProjectError) onLost(folder, id, isStillDamaged);
        throw error;
      });
    });
  }

  /** Whether somebody else has written a record of this folder since the last look, or before the first one since it was read. */
  async function hasNews(folder: RecordFolder): Promise<boolean> {
    const [before, present] = [looked.get(folder), await fs.versionsIn(paths.folder(folder))];
    looked.set(folder, present);
    return Array.from(present).some(([name, version]) => {
      const known = met.get(joinPath(paths.folder(folder), name));
      const isSeen = known?.version === version && (known.isOwnWork || !before);
      return isId(name.replace(/\.json$/, "")) && !isSeen && before?.get(name) !== version;
    });
  }

  async function loadBackup<T extends EntityMeta>(place: RecordPlace<T>, name: string): Promise<T> {
    const stored = await read(place, joinPath(place.backupsDir, name));
    if (stored.state === "sound") return stored.value;
    throw stored.state === "missing" ? place.missingError() : place.damagedError(stored.cause);
  }

  /** The check and the write are one task, so of two saves that expect the same revision only the first one is done. */
  function save<T extends EntityMeta>(place: RecordPlace<T>, record: T, expectedRev: number): Promise<T> {
    return inFileOrder(place.file, async () => {
      const taken = untold.get(place.file);
      const seenRev = taken?.expectedRev === expectedRev ? taken.rev : expectedRev;
      const saved = { ...record, updatedAt: now().toISOString(), rev: seenRev + 1 };
      if (!place.isSound(saved)) throw place.damagedError(new Error("forma inesperada"));
      await write(place, saved, { rev: seenRev, updatedAt: record.updatedAt }).catch(async (error) => {
        if (error instanceof RevisionConflictError) throw error; // nothing was written: another's may bear the same time
        const { rev, updatedAt } = (await versionOf(place).catch(() => null)) ?? {};
        if (rev === saved.rev && updatedAt === saved.updatedAt) untold.set(place.file, { rev, expectedRev });
        throw error;
      });
      untold.delete(place.file);
      uncopied.delete(place.file); // so that the file saved last stands last
      uncopied.set(place.file, { place, record: saved, savedAt: now().getTime() });
      void backUpSaved(LEFT_AFTER_MS);
      return saved;
    });
  }

  async function write<T extends EntityMeta>(place: RecordPlace<T>, record: T, seen: RecordVersion): Promise<void> {
    const text = toFileText(record);
    await requireProjectFolder();
    const version = await fs.writeTextInTurn(place.file, text, () => makeRoom(place, record.id, seen));
    meet(place.file, version, { state: "sound", value: record, length: text.length }, true);
  }

  /** Copies what the author has left for other records, this long ago, or all there is. Completes when no copy is being made any more. */
  async function backUpSaved(restMs = 0): Promise<void> {
    copying = copying.then(() => copyLeft(restMs));
    await copying;
  }

  async function copyLeft(restMs: number): Promise<void> {
    const time = now().getTime();
    const left: SavedRecord[] = [];
    for (const [file, saved] of uncopied) {
      if (Math.abs(time - saved.savedAt) < restMs) break; // the ones behind it were saved later still
      if (restMs > 0 && file === paths.manifest) continue; // it is saved with every scene, and never left
      left.push(saved);
    }
    // No copy is no reason to refuse anything.
    await inTurns(left, (saved) => inFileOrder(saved.place.file, () => settle(saved)));
  }

  /** Another program may have taken the file away or put an older one there: then what was saved is written again. */
  async function settle(saved: SavedRecord): Promise<void> {
    const { place, record } = saved;
    if (uncopied.get(place.file) !== saved) return; // written again since, here or by somebody else
    uncopied.delete(place.file);
    const found = await versionOf(place).catch(() => null); // one that is damaged is set aside
    if (found && found.rev >= record.rev) await keepReplaced(saved, found);
    else {
      const isOthers = found && !hasReplaced(place.file, found.updatedAt);
      const other = isOthers ? await fs.readText(place.file) : null;
      await write(place, record, found ?? record);
      if (other !== null) {
        replaced.set(place.file, (replaced.get(place.file) ?? []).slice(1)); // nobody has written on top of that
        await putBeside(place.file, other);
      }
    }
    await backUp(place);
  }

  /** As a shared drive does with a text that was written at the same time as another. */
  async function putBeside(file: string, text: string): Promise<void> {
    await fs.writeTextAtomic(file.replace(/\.json$/, ` (${timeInFileName(now())}).json`), text);
  }

  /** A shared drive may have put another text in the place of this one, which then stands nowhere else. */
  async function keepReplaced({ place, record }: SavedRecord, { rev, updatedAt }: RecordVersion): Promise<void> {
    if (rev === record.rev && updatedAt === record.updatedAt) return;
    await backups.keepText(place.backupsDir, toFileText(record));
  }

  /** Whether a save from here was written on top of what this file had from that time. */
  function hasReplaced(file: string, updatedAt: string): boolean {
    return replaced.get(file)?.includes(updatedAt) ?? false;
  }

  /** What stands in this file from now on is somebody else's, and whatever was saved before is no longer newer. */
  function giveUp(file: string): void {
    uncopied.delete(file);
  }

  /** As the disk has it now. null without a file. */
  async function versionOf<T extends EntityMeta>(place: RecordPlace<T>): Promise<RecordVersion | null> {
    const version = await fs.versionOf(place.file);
    const known = met.get(place.file);
    const stored = version !== null && known?.version === version ? known : await read(place, place.file);
    if (stored.state === "damaged") throw place.damagedError(stored.cause);
    if (stored.state === "sound") return { rev: stored.value.rev, updatedAt: stored.value.updatedAt };
    await requireProjectFolder();
    return null;
  }

  /** Refuses to write over a change that the caller has not seen, and keeps what is about to be replaced. */
  async function makeRoom<T extends EntityMeta>(place: RecordPlace<T>, id: string, seen: RecordVersion): Promise<void> {
    const { rev: expectedRev } = seen;
    const version = await fs.versionOf(place.file);
    const known = met.get(place.file);
    const isKnown = version !== null && known?.version === version;
    const stored = isKnown ? known : await read(place, place.file);
    switch (stored.state) {
      case "sound": {
        const { rev } = stored.value;
        const isUnseen = rev !== expectedRev || isReplaced(place.file, seen, stored.value);
        if (isUnseen) throw new RevisionConflictError(id, expectedRev, rev);
        const saved = uncopied.get(place.file);
        if (saved) await keepReplaced(saved, stored.value);
        replaced.set(place.file, [stored.value.updatedAt, ...(replaced.get(place.file) ?? [])].slice(0, SAVES_KNOWN));
        const isOwn = isOwnWork(place.file, stored);
        if (version !== null) await backups.keep(place.file, place.backupsDir, version, isOwn);
        return;
      }
      case "missing":
      case "damaged": {
        // The caller had the text from here, or from the file before it was lost: then its revision is higher still.
        const rescued = await rescue(place, stored);
        if (rescued && rescued.rev > expectedRev) throw new RevisionConflictError(id, expectedRev, rescued.rev);
        if (stored.state === "damaged") await setAside(fs, paths, place.file, now());
      }
    }
  }

  function meet(file: string, version: FileVersion, { value, length }: Sound<RecordVersion>, isOwnWork: boolean): void {
    const { rev, updatedAt } = value;
    met.set(file, { state: "sound", value: { rev, updatedAt }, length, version, isOwnWork });
    meetTime(file, value);
  }

  function meetTime(file: string, { rev, updatedAt }: RecordVersion): void {
    const times = timesMet.get(file) ?? new Map<number, Set<string>>();
    for (const other of times.keys()) if (other < rev) times.delete(other);
    timesMet.set(file, times.set(rev, (times.get(rev) ?? new Set()).add(updatedAt)));
  }

  /** A time that no such text had tells nothing: whoever joins two outlines gives the result one of its own. */
  function isReplaced(file: string, seen: RecordVersion, { rev, updatedAt }: RecordVersion): boolean {
    const isKnown = timesMet.get(file)?.get(rev)?.has(seen.updatedAt) ?? false;
    return isKnown && seen.updatedAt !== updatedAt;
  }

  /** Not told by the file's version: some drives round its time later, and programs that sync a folder touch its files. */
  function isOwnWork(file: string, { value, length }: Sound<RecordVersion>): boolean {
    const known = met.get(file);
    if (!known?.isOwnWork || known.length !== length) return false; // who edits a file by hand leaves its revision
    return known.value.rev === value.rev && known.value.updatedAt === value.updatedAt;
  }

  /** On a drive that was pulled out, a save would otherwise start a new folder that the author never finds. */
  async function requireProjectFolder(): Promise<void> {
    if (!(await fs.isDirectory(paths.root))) throw new ProjectAwayError();
  }

  /** Copies the file as it lies on the disk. A damaged one is left out, so that it never pushes out a good copy. */
  async function backUp<T extends EntityMeta>(place: RecordPlace<T>): Promise<void> {
    const version = await fs.versionOf(place.file);
    if (version === null) return;
    const isSound = met.get(place.file)?.version === version || (await read(place, place.file)).state === "sound";
    if (isSound) await backups.keep(place.file, place.backupsDir, version);
  }

  /** The newest good copy, or what is left of the file itself where that is more: copies are minutes older. */
  async function rescue<T extends EntityMeta>(place: RecordPlace<T>, lost: Stored<T>): Promise<T | null> {
    const copy = await newestSoundCopy(place);
    const found = lost.state === "damaged" && lost.text !== undefined ? place.readPiece?.(lost.text) : null;
    if (!place.isSound(found)) return copy;
    const piece = place.mend?.(found) ?? found;
    const lengthOf = (record: T) => place.textOf?.(record).length ?? 0;
    if (copy && lengthOf(copy) > lengthOf(piece)) return copy;
    // A shared drive may still bring the rest, and whoever holds the piece must not take that for what they have.
    return { ...piece, updatedAt: justBefore(piece.updatedAt) };
  }

  async function newestSoundCopy<T extends EntityMeta>(place: RecordPlace<T>): Promise<T | null> {
    for (const name of await backups.list(place.backupsDir)) {
      const copy = await read(place, joinPath(place.backupsDir, name)).catch(() => null);
      if (copy?.state === "sound") return copy.value;
    }
    return null;
  }

  async function read<T extends EntityMeta>(place: RecordPlace<T>, path: string): Promise<Stored<T>> {
    const stored = await readStoredJson(fs, path);
    if (stored.state !== "sound") return stored;
    if (!place.isSound(stored.value)) return { state: "damaged", cause: new Error("forma inesperada") };
    const value = place.mend?.(stored.value) ?? stored.value;
    return { ...stored, value: isRev(value.rev) ? value : { ...value, rev: readRev(value.rev) } };
  }

  return {
    load,
    loadBackup,
    list,
    hasNews,
    save,
    versionOf,
    backUp,
    backUpSaved,
    hasReplaced,
    giveUp,
    requireProjectFolder,
  };
}

export type RecordFiles = ReturnType<typeof createRecordFiles>;

interface Sound<T> {
  readonly state: "sound";
  readonly value: T;
  readonly length: number;
}

interface SavedRecord {
  readonly place: RecordPlace<EntityMeta>;
  readonly record: EntityMeta;
  readonly savedAt: number;
}

interface MetFile extends Sound<RecordVersion> {
  readonly version: FileVersion;
  readonly isOwnWork: boolean;
}

type Stored<T> = Exclude<StoredJson, { state: "sound" }> | Sound<T>;

/** What comes of those that work out. A system lets a program open only so many files at a time. */
async function inTurns<T, R>(items: readonly T[], task: (item: T) => Promise<R>): Promise<readonly R[]> {
  const results: R[] = [];
  for (let i = 0; i < items.length; i += FILES_AT_ONCE) {
    const tasks = await Promise.allSettled(items.slice(i, i + FILES_AT_ONCE).map(task));
    results.push(...tasks.flatMap((result) => (result.status === "fulfilled" ? [result.value] : [])));
  }
  return results;
}

function justBefore(time: string): string {
  return new Date((Date.parse(time) || 1) - 1).toISOString();
}

const FILES_AT_ONCE = 32;
/** An hour or more of writing. A shared drive hardly brings back what is older. */
const SAVES_KNOWN = 1000;
/** An author who has saved something else and not come back for this long has left a record. */
const LEFT_AFTER_MS = 20_000;
