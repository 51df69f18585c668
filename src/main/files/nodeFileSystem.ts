import { randomBytes } from "node:crypto";
import {
  type BigIntStats,
  closeSync,
  constants,
  existsSync,
  fstatSync,
  fsync,
  lstatSync,
  openSync,
  renameSync,
  statSync,
  writeFile,
} from "node:fs";
import { copyFile, link, mkdir, readdir, readFile, rename, rm, stat } from "node:fs/promises";
import { dirname } from "node:path";
import { promisify } from "node:util";
import { codeOf, type FileSystemPort, type FileVersion, isMissingFile } from "@marlevo/core";

/** The operating system's files. Paths have "/" on every system. */
export class NodeFileSystem implements FileSystemPort {
  async readText(path: string): Promise<string> {
    refuseEndless(path);
    return readFile(path, "utf8");
  }

  async readBytes(path: string): Promise<Uint8Array> {
    refuseEndless(path);
    return readFile(path);
  }

  writeTextAtomic(path: string, text: string): Promise<FileVersion> {
    return writeAtomic(path, text);
  }

  writeBytesAtomic(path: string, bytes: Uint8Array): Promise<FileVersion> {
    return writeAtomic(path, bytes);
  }

  writeTextInTurn(path: string, text: string, check: () => Promise<void>): Promise<FileVersion> {
    return writeInTurn(path, text, check);
  }

  async versionOf(path: string): Promise<FileVersion | null> {
    const found = statSync(path, { bigint: true, throwIfNoEntry: false });
    return found ? versionFrom(found) : null;
  }

  async versionsIn(directory: string): Promise<ReadonlyMap<string, FileVersion>> {
    const names = await this.list(directory);
    const versions = new Map<string, FileVersion>();
    for (let i = 0; i < names.length; i += TRIPS_AT_ONCE) {
      const look = async (name: string) => {
        const found = await stat(`${directory}/${name}`, { bigint: true }).catch(() => null);
        if (found?.isFile()) versions.set(name, versionFrom(found));
      };
      await Promise.all(names.slice(i, i + TRIPS_AT_ONCE).map(look));
    }
    return versions;
  }

  async exists(path: string): Promise<boolean> {
    return (await statusOf(path)) !== null;
  }

  async isDirectory(path: string): Promise<boolean> {
    return (await statusOf(path))?.isDirectory() ?? false;
  }

  async identityOf(directory: string): Promise<string | null> {
    const found = await stat(directory, { bigint: true }).catch(() => null);
    return found?.isDirectory() ? `${found.ino}-${found.birthtimeNs}` : null; // the number alone is given anew
  }

  async list(directory: string): Promise<readonly string[]> {
    return (await entriesOf(directory)).map((entry) => entry.name);
  }

  async listSpecial(directory: string): Promise<readonly string[]> {
    return (await entriesOf(directory))
      .filter((entry) => !entry.isFile() && !entry.isDirectory())
      .map(({ name }) => name);
  }

  async ensureDir(directory: string): Promise<void> {
    await makeFolder(directory);
  }

  holdFolder(directory: string): () => void {
    held.add(directory);
    return () => void held.delete(directory);
  }

  remove(path: string): Promise<void> {
    return withRetry(() => rm(path, { recursive: true, force: true }));
  }

  async rename(from: string, to: string): Promise<void> {
    await this.ensureDir(dirname(to));
    await withRetry(() => rename(from, to));
    await flushPlace(dirname(to));
  }

  async copyFile(from: string, to: string): Promise<void> {
    await this.ensureDir(dirname(to));
    const { COPYFILE_EXCL, COPYFILE_FICLONE } = constants;
    await withRetry(() => copyFile(from, to, COPYFILE_EXCL | COPYFILE_FICLONE)); // cloned where the disk can, else copied
  }

  async linkFile(from: string, to: string): Promise<void> {
    await link(from, to);
  }

  async flushAll(directory: string): Promise<void> {
    const files: string[] = [];
    for (const entry of await entriesOf(directory)) {
      const path = `${directory}/${entry.name}`;
      if (entry.isDirectory()) await this.flushAll(path);
      else if (!isLinked(path)) files.push(path);
    }
    for (let i = 0; i < files.length; i += TRIPS_AT_ONCE) {
      await Promise.all(files.slice(i, i + TRIPS_AT_ONCE).map(flushPlace));
    }
    await flushPlace(directory);
  }
}

/**
 * The new content is on the disk before it takes the file's place, and its place is there too before anybody hears that it
 * is saved. Some disks keep the place with the folder and some with the file, so both are flushed; mostly it is one wait.
 *
 * Whatever does not wait for the disk happens in place: this runs after every pause in typing, and trips through the thread
 * pool would make it a quarter slower.
 */
async function writeAtomic(path: string, data: string | Uint8Array): Promise<FileVersion> {
  const temporary = freshName(path);
  return publish(path, data, temporary, await openNew(temporary));
}

/**
 * The temporary file has one name for all processes, and whoever makes it has the turn. The very step that publishes the
 * text gives the turn up, so nobody ever looks at the text of before.
 */
async function writeInTurn(path: string, text: string, check: () => Promise<void>): Promise<FileVersion> {
  const temporary = `${path}.writing.tmp`;
  return publish(path, text, temporary, await takeTurn(path, temporary), check);
}

async function publish(
  path: string,
  data: string | Uint8Array,
  temporary: string,
  file: number,
  check?: () => Promise<void>,
): Promise<FileVersion> {
  const { ino } = fstatSync(file);
  const isOurs = () => inodeOf(temporary) === ino; // else we were held up for so long that somebody took us for dead
  try {
    let version: FileVersion;
    try {
      await check?.();
      await writeAll(file, data);
      await flush(file);
      version = versionFrom(fstatSync(file, { bigint: true }));
    } finally {
      closeSync(file);
    }
    await withRetry(async () => {
      if (!isOurs()) throw new Error("otro programa estaba guardando lo mismo");
      renameSync(temporary, path);
    });
    await Promise.all([path, dirname(path)].map(flushPlace));
    return version;
  } catch (error) {
    if (isOurs()) await rm(temporary, { force: true }).catch(() => {}); // the first failure is the one that tells what is wrong
    throw error;
  }
}

/** Whoever finds the file taken waits. One that stays for so long was left by a process that died, and its text is kept. */
async function takeTurn(path: string, temporary: string): Promise<number> {
  let holder: FileVersion | undefined;
  let since = 0;
  for (;;) {
    try {
      return await openNew(temporary);
    } catch (error) {
      if (codeOf(error) !== "EEXIST") throw error;
    }
    const status = lstatSync(temporary, { bigint: true, throwIfNoEntry: false });
    const found = status && versionFrom(status); // the inode alone may be that of the one before
    if (found !== holder) [holder, since] = [found, performance.now()];
    else if (performance.now() - since > LONGEST_TURN_MS) await rename(temporary, freshName(path)).catch(unlessMissing);
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
}

/** Nearly every folder exists already, so it is made only when opening the file shows that it does not. */
async function openNew(path: string): Promise<number> {
  try {
    return openSync(path, "wx");
  } catch (error) {
    if (codeOf(error) !== "ENOENT") throw error;
    await makeLastingFolder(dirname(path));
    return openSync(path, "wx");
  }
}

function inodeOf(path: string): number | undefined {
  return lstatSync(path, { throwIfNoEntry: false })?.ino;
}

/** Only `linkFile` gives a copy another name, and what it leads to lies on the disk for good. */
function isLinked(path: string): boolean {
  return (lstatSync(path, { throwIfNoEntry: false })?.nlink ?? 0) > 1;
}

function unlessMissing(error: unknown): void {
  if (!isMissingFile(error)) throw error;
}

function freshName(path: string): string {
  return `${path}.${randomBytes(4).toString("hex")}.tmp`;
}

/** A new folder survives a power cut only when the folder that holds it is flushed too. */
async function makeLastingFolder(directory: string): Promise<void> {
  const firstMade = await makeFolder(directory);
  if (firstMade === undefined) return;
  for (let made = directory; made.length >= firstMade.length; made = dirname(made)) await flushPlace(dirname(made));
}

/**
 * With those that it stands in; gives the first one made. They are made one by one: the runtime's own way never ends in a
 * place such as "/proc", and a held folder could vanish between any check and that, and be made anew.
 */
async function makeFolder(directory: string): Promise<string | undefined> {
  const root = [...held].find((folder) => `${directory}/`.startsWith(`${folder}/`)) ?? lastingPart(directory);
  let firstMade: string | undefined;
  for (let end = root.length; end < directory.length; ) {
    end = (directory.indexOf("/", end + 1) + 1 || directory.length + 1) - 1;
    const folder = directory.slice(0, end);
    if (await mkdir(folder).then(() => true, unlessThere)) firstMade ??= folder;
  }
  return firstMade;
}

/** The innermost folder of this path that exists. */
function lastingPart(path: string): string {
  return existsSync(path) || dirname(path) === path ? path : lastingPart(dirname(path));
}

function unlessThere(error: unknown): void {
  if (codeOf(error) !== "EEXIST") throw error;
}

/** For a file or folder under its final name. Some systems cannot flush a folder, or do it by themselves. */
async function flushPlace(path: string): Promise<void> {
  let place: number | undefined;
  try {
    place = openSync(path, "r");
    await flush(place);
  } catch (error) {
    if (LOSSES.has(codeOf(error))) throw error;
  } finally {
    if (place !== undefined) closeSync(place);
  }
}

/** A pipe or a device in a file's place would keep its reader waiting for ever. */
function refuseEndless(path: string): void {
  const found = statSync(path, { throwIfNoEntry: false });
  if (found && !found.isFile()) throw Object.assign(new Error(`No es un archivo: ${path}`), { code: "EISDIR" });
}

/** Replaced files get a new inode; files changed in place, a new time or size. */
function versionFrom({ ino, size, mtimeNs }: BigIntStats): FileVersion {
  return `${ino}-${size}-${mtimeNs}`;
}

async function statusOf(path: string) {
  return stat(path).catch(() => null);
}

async function entriesOf(directory: string) {
  try {
    return await readdir(directory, { withFileTypes: true });
  } catch (error) {
    if (codeOf(error) === "ENOENT" || codeOf(error) === "ENOTDIR") return [];
    throw error;
  }
}

/** Virus scanners and synced folders hold a new file for a moment. */
async function withRetry(operation: () => Promise<void>): Promise<void> {
  for (const delayMs of [20, 60, 180, 540]) {
    try {
      return await operation();
    } catch (error) {
      if (!RETRYABLE.has(codeOf(error))) throw error;
      await new Promise((resolve) => setTimeout(resolve, delayMs));
    }
  }
  return operation();
}

/** By path and for the whole process. */
const held = new Set<string>();
const LONGEST_TURN_MS = 10_000;
const RETRYABLE: ReadonlySet<unknown> = new Set(["EPERM", "EBUSY", "EACCES"]);
/** A disk that is full or broken may say so only now. */
const LOSSES: ReadonlySet<unknown> = new Set(["EIO", "ENOSPC", "EDQUOT"]);
/** A slow stick must not keep all four threads of the pool from the author's own saves. */
const TRIPS_AT_ONCE = 3;
const flush = promisify(fsync);
const writeAll = promisify(writeFile);
