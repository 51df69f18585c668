import {
  type FileSystemPort,
  fieldsOf,
  isMissingFile,
  isRec,
  joinPath,
  MANIFEST,
  readConflict,
  readSyncState,
  SYNC_CONFLICTS_DIR,
  SYNC_STATE_FILE,
  type SyncConflict,
  type SyncOwner,
  type SyncState,
  toFileText,
} from "@marlevo/core";

/** What a sync remembers inside the project's folder. None of it travels. */
export function createSyncFiles(fs: FileSystemPort, folder: string) {
  const stateFile = joinPath(folder, SYNC_STATE_FILE);
  const conflictFile = (id: string) => joinPath(folder, SYNC_CONFLICTS_DIR, `${id}.json`);

  async function readJson(path: string): Promise<unknown> {
    try {
      return JSON.parse(await fs.readText(path));
    } catch {
      return null;
    }
  }

  return {
    loadState: async (owner: SyncOwner) => readSyncState(await readJson(stateFile), owner),
    saveState: async (state: SyncState) => void (await fs.writeTextAtomic(stateFile, toFileText(state))),

    /** Of the project that lies in the folder. null when there is none that can be read. */
    async projectId(): Promise<string | null> {
      const manifest = await readJson(joinPath(folder, MANIFEST));
      return isRec(manifest) && typeof manifest.id === "string" ? manifest.id : null;
    },

    /** Which project was synced last in the folder, with which account, and when. null before the first time. */
    async lastSync() {
      const { projectId, uid, lastSyncedAt } = fieldsOf(await readJson(stateFile));
      return { projectId: textOrNull(projectId), uid: textOrNull(uid), syncedAt: textOrNull(lastSyncedAt) };
    },

    /** Newest first. */
    async listConflicts(): Promise<readonly SyncConflict[]> {
      const directory = joinPath(folder, SYNC_CONFLICTS_DIR);
      const names = await fs.list(directory);
      const read = names.map(async (name) => readConflict(await readJson(joinPath(directory, name)), name));
      const conflicts = (await Promise.all(read)).filter((conflict) => conflict !== null);
      return conflicts.sort((a, b) => (a.detectedAt < b.detectedAt ? 1 : -1));
    },
    saveConflict: async (conflict: SyncConflict) =>
      void (await fs.writeTextAtomic(conflictFile(conflict.id), toFileText(conflict))),
    removeConflict: (id: string) => fs.remove(conflictFile(id)),

    /** null for a file that is not there. */
    async readText(relPath: string): Promise<string | null> {
      try {
        return await fs.readText(joinPath(folder, relPath));
      } catch (error) {
        if (isMissingFile(error)) return null;
        throw error;
      }
    },
  };
}

const textOrNull = (value: unknown) => (typeof value === "string" ? value : null);

export type SyncFiles = ReturnType<typeof createSyncFiles>;
