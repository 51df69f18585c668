import { type CloudProjectSummary, DOWNLOAD_EXTENSION, failureWithReason, type SyncResult } from "@marlevo/core";
import { signInFirst } from "./cloudAccount";
import type { CloudNeeds } from "./desktopCloudService";
import { normPath } from "./normPath";
import { runProjectSync, type SyncRun } from "./runProjectSync";

/** What is still missing after the first run is asked for again, this often in all. */
const MAX_RUNS = 3;

/** The books of the account, whether this computer has them or not. */
export function createCloudBooks({
  account,
  folders,
  fs,
  foreignFilesOf,
  deviceId,
  now = () => new Date(),
  inOrder,
}: CloudNeeds) {
  return {
    async listCloudProjects(): Promise<readonly CloudProjectSummary[]> {
      const { uid } = account;
      return uid === null ? [] : account.portFor(uid).listProjects();
    },

    /** Where this computer has the book already and syncs it, the open one before any copy of it; null when it does not. */
    async folderOfCloudProject(projectId: string, openFolder: string | null): Promise<string | null> {
      const isOpen = (folder: string) => folder === openFolder;
      const enabled = [...account.enabledFolders].sort((a, b) => Number(isOpen(b)) - Number(isOpen(a)));
      for (const folder of enabled) if (await folders.holds(folder, projectId)) return folder;
      return folders.findMoved(projectId);
    },

    /** Where this computer had the book, when it is neither there nor beside it any more. */
    lostFolderOf: async (projectId: string): Promise<string | undefined> => account.foldersOf(projectId)[0]?.[0],

    findMoved: folders.findMoved,

    /** False when the folder holds no such book, or perhaps somebody else's copy. One that does syncs from now on. */
    async takeUpFolder(projectId: string, givenFolder: string): Promise<boolean> {
      const folder = normPath(givenFolder);
      const isThere = (await folders.holds(folder, projectId)) && (await folders.isKnown(folder));
      if (isThere) await account.setEnabled(folder, true);
      return isThere;
    },

    /** Into a new folder, which has its name only once the book is whole. What arrived until a failure waits for the next try. */
    async pullCloudProjectToFolder(projectId: string, givenFolder: string): Promise<SyncResult> {
      const { uid } = account;
      if (uid === null) throw new Error(signInFirst("para descargar proyectos de la nube"));
      const folder = normPath(givenFolder);
      return inOrder(async () => {
        if (await fs.exists(folder)) throw new Error(`Ya existe «${folder}».`);
        const draft = folder + DOWNLOAD_EXTENSION;
        await fs.ensureDir(draft);
        try {
          const cloud = account.portFor(uid);
          const needs = { fs, folder: draft, foreign: foreignFilesOf(draft), cloud, uid, deviceId, now, projectId };
          let run = await runProjectSync(needs);
          for (let runs = 1; isIncomplete(run) && runs < MAX_RUNS; runs++) run = await runProjectSync(needs);
          if (run.isUnfinished || !(await fs.exists(`${draft}/project.json`))) {
            throw new Error("El proyecto no llegó entero de la nube.");
          }
          await account.setEnabled(folder, true);
          await fs.rename(draft, folder);
          return run.result;
        } catch (error) {
          const isEmpty = (await fs.list(draft)).length === 0;
          if (isEmpty) await fs.remove(draft);
          if (isEmpty) throw error;
          const failure = failureWithReason("No se pudo descargar el proyecto.", error);
          throw new Error(`${failure.replace(/\.?$/, ".")} ${GOES_ON}`, { cause: error });
        }
      });
    },
  };
}

const GOES_ON = "Lo que ya llegó queda guardado: elegí otra vez el mismo lugar y la descarga sigue desde ahí.";

export type CloudBooks = ReturnType<typeof createCloudBooks>;

function isIncomplete({ result, isUnfinished }: SyncRun): boolean {
  return isUnfinished || result.blocked.length > 0;
}
