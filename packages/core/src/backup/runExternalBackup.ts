import { InvalidProjectError } from "../record/errors";
import { copyRecords } from "../store/copyRecords";
import type { FileSystemPort } from "../store/fileSystemPort";
import { freePath } from "../store/freePath";
import { joinPath } from "../store/joinPath";
import { BACKUP_MARKER, projectPaths } from "../store/projectPaths";
import { readManifest } from "../store/readManifest";
import { toFileText } from "../store/storedJson";
import { cutTo } from "../text/cleanLine";
import {
  BACKUP_PARTIAL_SUFFIX,
  type BackupMarker,
  type FinishedCopy,
  listFinishedCopies,
  readMarker,
  unreachableCopies,
  wasOpened,
} from "./finishedCopies";
import { isInsideFolder } from "./isInsideFolder";
import { createLinkedCopy } from "./linkedCopy";
import { surplusCopies } from "./surplusCopies";

/** Copies a whole project into the backup folder and thins out its older copies there. */
export async function runExternalBackup(
  fs: FileSystemPort,
  projectDir: string,
  destination: string,
  { keep, now }: { readonly keep: number; readonly now: Date },
): Promise<{ readonly path: string; readonly leftBehind: readonly string[] }> {
  if (isInsideFolder(projectDir, destination)) {
    throw new InvalidProjectError("la carpeta de copias no puede estar dentro del proyecto.");
  }
  const manifest = await readManifest(fs, projectDir); // before the scenes, so that the copy has each one that it names
  const { id: projectId, title } = manifest;
  await fs.ensureDir(destination).catch(() => Promise.reject(unreachableCopies(destination)));
  await removeInterrupted(fs, destination, projectId);

  const latest = (await listFinishedCopies(fs, destination, projectId)).at(-1);
  const name = backupFolderName(title, now);
  const path = await freePath(fs, (suffix) => joinPath(destination, name + suffix));
  const draft = path + BACKUP_PARTIAL_SUFFIX;
  let leftBehind: readonly string[];
  try {
    const number = (latest?.marker.number ?? 0) + 1;
    const marker: BackupMarker = { projectId, title, createdAt: now.toISOString(), number, folder: projectDir };
    await fs.writeTextAtomic(joinPath(draft, BACKUP_MARKER), toFileText(marker)); // first, or nobody would clean up after a crash
    const { copyFile, keepVersions } = await createLinkedCopy(fs, projectDir, draft, latest?.path);
    leftBehind = await copyRecords(fs, projectDir, draft, [], copyFile);
    await keepVersions();
    await fs.writeTextAtomic(projectPaths(draft).manifest, toFileText(manifest));
    await fs.rename(draft, path);
  } catch (error) {
    await removeCopy(fs, draft).catch(() => {}); // what failed first is what the author needs to know
    throw error;
  }
  await prune(fs, destination, projectId, path, keep, projectDir);
  return { path, leftBehind };
}

async function removeInterrupted(fs: FileSystemPort, destination: string, projectId: string): Promise<void> {
  for (const name of await fs.list(destination)) {
    const folder = joinPath(destination, name);
    const isOwn = name.endsWith(BACKUP_PARTIAL_SUFFIX) && (await readMarker(fs, folder))?.projectId === projectId;
    if (isOwn) await removeCopy(fs, folder);
  }
}

async function prune(
  fs: FileSystemPort,
  destination: string,
  projectId: string,
  newest: string,
  keep: number,
  projectDir: string,
) {
  /** A book that came back from a reader bears the same id, and must not push out the copies of the author's own. */
  const isOfOther = async ({ marker: { folder = projectDir } }: FinishedCopy) =>
    folder !== projectDir && (await fs.exists(folder));

  const copies: FinishedCopy[] = [];
  for (const copy of (await listFinishedCopies(fs, destination, projectId)).toReversed()) {
    if (copy.path === newest || !((await wasOpened(fs, copy.path)) || (await isOfOther(copy)))) copies.push(copy);
  }
  for (const { path } of surplusCopies(copies, keep, ({ marker }) => Date.parse(marker.createdAt))) {
    await fs.rename(path, path + BACKUP_PARTIAL_SUFFIX); // a removal cut short must not leave half a copy among the good ones
    await removeCopy(fs, path + BACKUP_PARTIAL_SUFFIX);
  }
}

/** The marker goes last, for without it nobody would remove the rest later. */
async function removeCopy(fs: FileSystemPort, folder: string): Promise<void> {
  for (const name of await fs.list(folder)) if (name !== BACKUP_MARKER) await fs.remove(joinPath(folder, name));
  await fs.remove(folder);
}

/** The author reads these names in the file manager, so the time is the local one. */
function backupFolderName(title: string, now: Date): string {
  const two = (value: number) => String(value).padStart(2, "0");
  const date = [now.getFullYear(), now.getMonth() + 1, now.getDate()].map(two).join("-");
  const time = [now.getHours(), now.getMinutes(), now.getSeconds()].map(two).join("");
  return `${safeName(title)} - copia ${date} ${time}`;
}

function safeName(title: string): string {
  const name = title
    .replace(/[<>:"/\\|?*\0-\x1f]/g, " ")
    .replace(/\s+/g, " ")
    .replace(/^[. ]+|[. ]+$/g, ""); // a name that begins with a dot is hidden
  return cutTo(name, 60) || "Proyecto";
}
