import { InvalidProjectError } from "../record/errors";
import { SYNC_AGREED_DIR, SYNC_CONFLICTS_DIR } from "../sync/syncPaths";
import type { FileSystemPort } from "./fileSystemPort";
import { joinPath } from "./joinPath";
import { PROJECT_FOLDERS, type ProjectPaths, RECORD_FOLDERS } from "./projectPaths";

/**
 * In a project from someone else, a folder can be a link to any place of this disk: saving would write there, and clearing
 * old copies would delete there. The author's own links beside the project's folders do no harm.
 */
export async function refuseLinkedFolders(fs: FileSystemPort, paths: ProjectPaths): Promise<void> {
  const own: ReadonlySet<string> = new Set([...PROJECT_FOLDERS, SYNC_CONFLICTS_DIR, SYNC_AGREED_DIR]);
  const rootLinks = (await fs.listSpecial(paths.root)).filter((name) => own.has(name));
  const inner = [
    paths.snapshotsRoot,
    paths.folder("layout"),
    paths.backupsDir,
    ...["project", ...RECORD_FOLDERS].map((name) => joinPath(paths.backupsDir, name)),
  ];
  const innerLinks = await Promise.all(inner.map((folder) => fs.listSpecial(folder)));
  // One in a record's place costs only that record: a save replaces the link itself.
  const [link] = [...rootLinks, ...innerLinks.flat().filter((name) => !name.endsWith(".json"))];
  if (link !== undefined) throw new InvalidProjectError(`«${link}» es un enlace a otra carpeta.`);
}
