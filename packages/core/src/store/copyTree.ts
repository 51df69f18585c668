import { SYNC_AGREED_DIR } from "../sync/syncPaths";
import { codeOf, type FileSystemPort, isMissingFile } from "./fileSystemPort";
import { BACKUP_MARKER, BACKUP_VERSIONS, TEMP_FILE_PATTERN } from "./projectPaths";

/**
 * Copies a project folder without what belongs to that very folder: its lock, its automatic copies, the
 * texts that its sync remembers and the mark of an external copy. `leaveOut` names more of what its root holds. Once it
 * completes, the copy is safe on its disk.
 * Answers what had to stay behind, by its path within the folder.
 */
export async function copyTree(
  fs: FileSystemPort,
  from: string,
  to: string,
  leaveOut: readonly string[] = [],
  copyFile: FileSystemPort["copyFile"] = (source, target) => fs.copyFile(source, target),
): Promise<readonly string[]> {
  const own = [".lock", ".backups", SYNC_AGREED_DIR, BACKUP_MARKER, BACKUP_VERSIONS];
  const leftBehind = await copyFolder({ fs, copyFile }, from, to, new Set([...own, ...leaveOut]));
  await fs.flushAll(to);
  return leftBehind;
}

interface Copying {
  readonly fs: FileSystemPort;
  readonly copyFile: FileSystemPort["copyFile"];
}

async function copyFolder(
  copying: Copying,
  from: string,
  to: string,
  leftOut: ReadonlySet<string>,
): Promise<readonly string[]> {
  const { fs, copyFile } = copying;
  await fs.ensureDir(to);
  // A link may lead to a whole disk, to the very folder that it lies in, or to a private file; a pipe never ends.
  const special = new Set(await fs.listSpecial(from));
  const leftBehind: string[] = [];
  for (const name of await fs.list(from)) {
    if (leftOut.has(name) || TEMP_FILE_PATTERN.test(name)) continue;
    const [source, target] = [`${from}/${name}`, `${to}/${name}`]; // not joined: a "\" may belong to the name
    try {
      if (special.has(name)) leftBehind.push(name);
      else if (!(await fs.isDirectory(source))) await copyFile(source, target);
      else leftBehind.push(...(await copyFolder(copying, source, target, NOTHING)).map((inner) => `${name}/${inner}`));
    } catch (error) {
      if (!isOddName(name, error)) throw error;
      leftBehind.push(name);
    }
  }
  return leftBehind;
}

/** Old archives hold names that cannot be read as text, so nothing is found under them. Other names only this disk refuses. */
function isOddName(name: string, error: unknown): boolean {
  return (isMissingFile(error) && name.includes("\uFFFD")) || REFUSALS.has(codeOf(error));
}

/** The last one is for "Mapa.png" beside "mapa.png", which are one name on many disks. */
const REFUSALS: ReadonlySet<unknown> = new Set(["EINVAL", "EILSEQ", "ENAMETOOLONG", "EEXIST"]);
const NOTHING: ReadonlySet<string> = new Set();
