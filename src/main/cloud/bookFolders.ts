import type { FileSystemPort } from "@marlevo/core";
import type { CloudAccount } from "./cloudAccount";
import type { KnownBook } from "./cloudSettings";
import { createSyncFiles } from "./syncFiles";

/** The folders of this computer that hold books of the cloud. One that was renamed or moved is known again; a copy is another folder. */
export function createBookFolders(account: CloudAccount, fs: FileSystemPort) {
  async function holds(folder: string, projectId: string): Promise<boolean> {
    return (await createSyncFiles(fs, folder).projectId()) === projectId;
  }

  async function bookIn(folder: string): Promise<KnownBook | null> {
    const projectId = await createSyncFiles(fs, folder).projectId();
    const place = await fs.identityOf(folder);
    return projectId === null || place === null ? null : { projectId, place };
  }

  return {
    holds,

    async setEnabled(folder: string, enabled: boolean): Promise<void> {
      await account.setEnabled(folder, enabled);
      const book = await bookIn(folder);
      if (book) await account.remember(folder, book);
    },

    /** For one that was just opened: in its new place it goes on as it did in the old one. */
    async meet(folder: string): Promise<void> {
      const book = await bookIn(folder);
      const before = book && account.folderOf(book);
      if (!book || before === folder) return;
      if (before) await account.moveFolder(before, folder);
      else if (account.isSettled(folder)) await account.remember(folder, book);
    },

    /**
     * Whether this computer has synced the folder with the account before. What the folder itself remembers may have come with
     * it from somebody else.
     */
    async isKnown(folder: string): Promise<boolean> {
      return account.hasEnabled(folder) && (await createSyncFiles(fs, folder).lastSync()).uid === account.uid;
    },

    /** It holds a book of the account's and may be its copy, or come from another disk. Only the author can tell. */
    async isUnclear(folder: string): Promise<boolean> {
      if (account.uid === null || account.isSettled(folder)) return false;
      const files = createSyncFiles(fs, folder);
      const [projectId, last] = [await files.projectId(), await files.lastSync()];
      if (projectId === null) return false;
      return (last.uid === account.uid && last.projectId === projectId) || account.foldersOf(projectId).length > 0;
    },

    /** Where a folder that held the book is now, among those beside its old place or in the one given. */
    async findMoved(projectId: string, parent?: string): Promise<string | null> {
      for (const [folder, { place }] of account.foldersOf(projectId)) {
        const directory = parent ?? folder.slice(0, folder.lastIndexOf("/"));
        for (const name of await fs.list(directory)) {
          const path = `${directory}/${name}`;
          if ((await fs.identityOf(path)) === place && (await holds(path, projectId))) return path;
        }
      }
      return null;
    },
  };
}

export type BookFolders = ReturnType<typeof createBookFolders>;
