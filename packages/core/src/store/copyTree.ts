import type { FileSystemPort } from "./fileSystemPort";
import { joinPath } from "./joinPath";
import { BACKUP_MARKER, TEMP_FILE_PATTERN } from "./projectPaths";

/**
 * Copies a project folder without what belongs to that very folder: its lock, its automatic copies and the mark of an
 * external copy. `leaveOut` names more of what its root holds. Once it completes, the copy is safe on its disk.
 */
export async function copyTree(
  fs: FileSystemPort,
  from: string,
  to: string,
  leaveOut: readonly string[] = [],
): Promise<void> {
  await copyFolder(fs, from, to, new Set([".lock", ".backups", BACKUP_MARKER, ...leaveOut]));
  await fs.flushAll(to);
}

async function copyFolder(fs: FileSystemPort, from: string, to: string, leftOut: ReadonlySet<string>): Promise<void> {
  await fs.ensureDir(to);
  const links = new Set(await fs.listLinks(from));
  for (const name of await fs.list(from)) {
    if (leftOut.has(name) || TEMP_FILE_PATTERN.test(name)) continue;
    const source = joinPath(from, name);
    const isFolder = await fs.isDirectory(source);
    // A linked folder may hold a whole disk, or the very folder that it lies in; a link may also lead nowhere.
    if (links.has(name) && (isFolder || !(await fs.exists(source)))) continue;
    if (isFolder) await copyFolder(fs, source, joinPath(to, name), NOTHING);
    else await fs.copyFile(source, joinPath(to, name));
  }
}

const NOTHING: ReadonlySet<string> = new Set();
