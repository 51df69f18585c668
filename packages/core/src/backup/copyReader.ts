/*
 * Lists the finished copies of a project and reads scenes out of them, so that lost text can be
 * found again. Every call asks the backup manager for its folder anew, so a changed setting takes
 * effect at once. A copy is read through the same kind of store as a project, and its scenes are
 * matched with today's by node id.
 */
import { makeLocator } from "../binder/lookups";
import { scenesOfFolder } from "../binder/outline";
import { contentPlainText } from "../scene/nodeText";
import type { FileSystemPort } from "../store/fileSystemPort";
import { joinPath } from "../store/joinPath";
import { LocalFolderStore } from "../store/localFolderStore";
import type { ProjectStore } from "../store/projectStore";
import type { DocumentRecord } from "../store/records";
import { countWords } from "../text/countWords";
import type { BackupManager } from "./backupManager";
import type { BackupCopy, CopyScene } from "./backupState";
import { listFinishedCopies, unreachableCopies } from "./finishedCopies";

type OpenProject = Pick<ProjectStore, "getManifest" | "loadDocument">;

/** Lets the author look into the copies of the backup folder, one scene at a time. Nothing in a copy is ever changed. */
export function createCopyReader(fs: FileSystemPort, backups: Pick<BackupManager, "state">) {
  // Builds the store without calling its own open(), which would leave traces that make wasOpened
  // take the copy for one the author has written in.
  async function open(copyName: string): Promise<LocalFolderStore> {
    // The name has to be a single folder directly inside the backup folder; empty, "." and ".."
    // are refused, as is anything with a slash, backslash or colon.
    if (/^\.{0,2}$|[/\\:]/.test(copyName)) throw new TypeError("Nombre de copia inválido.");
    const { folder } = (await backups.state()).settings;
    if (folder === null) throw new Error("No hay una carpeta de copias de seguridad configurada.");
    return new LocalFolderStore(fs, joinPath(folder, copyName));
  }

  /** The project's finished copies, newest first. */
  async function list(project: OpenProject): Promise<readonly BackupCopy[]> {
    const { id } = await project.getManifest();
    const { folder } = (await backups.state()).settings;
    if (folder === null) return [];
    if (!(await fs.isDirectory(folder))) throw unreachableCopies(folder);
    const copies = await listFinishedCopies(fs, folder, id);
    // The copies come oldest first; map has made a new array, so reversing it leaves the read-only
    // list alone.
    return copies.map(({ name, marker }) => ({ name, createdAt: marker.createdAt, title: marker.title })).reverse();
  }

  /** The living scenes of a copy, each compared with the text that the project holds today. */
  async function listScenes(project: OpenProject, copyName: string): Promise<readonly CopyScene[]> {
    const copy = await open(copyName);
    const { binder } = await copy.getManifest();
    const locate = makeLocator(binder);
    const locateToday = makeLocator((await project.getManifest()).binder);
    const scenes: CopyScene[] = [];
    for (const { id: nodeId, title } of scenesOfFolder(binder, null)) {
      const text = await textIn(copy, nodeId);
      if (text === null) continue;
      const isAlive = locateToday(nodeId)?.alive;
      // A scene that is alive today but whose text can't be read gives null, which never equals
      // the copy's text, so it counts as changed.
      const status = !isAlive ? "missing" : (await textIn(project, nodeId)) === text ? "same" : "changed";
      // The first step of the path is the section at the top of the binder and is left out.
      const [_section, ...path] = locate(nodeId)?.path ?? [];
      scenes.push({ nodeId, title, path, words: countWords(text), status });
    }
    return scenes;
  }

  async function loadScene(copyName: string, nodeId: string): Promise<DocumentRecord> {
    return (await open(copyName)).loadDocument(nodeId);
  }

  return { list, listScenes, loadScene };
}

export type CopyReader = ReturnType<typeof createCopyReader>;

/** null for a scene that was never written in, or cannot be read. */
async function textIn(store: Pick<ProjectStore, "loadDocument">, id: string): Promise<string | null> {
  // One unreadable document becomes null here, so it can't make the whole listing fail.
  const document = await store.loadDocument(id).catch(() => null);
  return document && contentPlainText(document.content);
}
