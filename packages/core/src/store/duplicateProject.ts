import { BACKUP_PARTIAL_SUFFIX } from "../backup/finishedCopies";
import { InvalidProjectError } from "../record/errors";
import { newId } from "../record/id";
import { SYNC_CONFLICTS_DIR, SYNC_STATE_FILE } from "../sync/syncPaths";
import { copyRecords } from "./copyRecords";
import type { FileSystemPort } from "./fileSystemPort";
import { projectPaths } from "./projectPaths";
import { readManifest } from "./readManifest";
import type { ProjectManifest } from "./records";
import { toFileText } from "./storedJson";

/**
 * Makes an independent project with the same content: an id of its own, and nothing that ties it to the cloud.
 * Files that had to stay behind are named by their path within the project.
 */
export async function duplicateProject(
  fs: FileSystemPort,
  from: string,
  to: string,
  { title, now = new Date() }: { readonly title: string; readonly now?: Date },
): Promise<{ readonly manifest: ProjectManifest; readonly leftBehind: readonly string[] }> {
  const source = await readManifest(fs, from);
  const draft = projectPaths(to + BACKUP_PARTIAL_SUFFIX);
  const wasDraftOpened = await fs.exists(draft.backupsDir); // then somebody may have written in it
  if (wasDraftOpened || (await fs.exists(to))) {
    throw new InvalidProjectError("ya existe una carpeta con ese nombre.");
  }
  await fs.remove(draft.root); // what a crash left of an earlier one
  try {
    const leftBehind = await copyRecords(fs, from, draft.root, [SYNC_STATE_FILE, SYNC_CONFLICTS_DIR]);
    const manifest = { ...source, id: newId(), title, rev: 1, updatedAt: now.toISOString() };
    await fs.writeTextAtomic(draft.manifest, toFileText(manifest));
    await fs.rename(draft.root, to);
    return { manifest, leftBehind };
  } catch (error) {
    await fs.remove(draft.root).catch(() => {}); // what failed first is what the author needs to know
    throw error;
  }
}
