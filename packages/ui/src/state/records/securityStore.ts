import type { BackupState } from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import type { SecurityStore } from "../projectController";
import type { NoticeKey } from "../projectState";

/** Copies and exports. A file made from the book holds the author's last word, or it is not made. */
export function createSecurity(
  { host, get, set, notify, fail }: ControllerDeps,
  settle: () => Promise<boolean>,
): SecurityStore {
  async function attempt<T>(key: NoticeKey, task: () => Promise<T>): Promise<T | null> {
    try {
      return await task();
    } catch (error) {
      fail(key, error);
      return null;
    }
  }

  async function refresh(call: () => Promise<BackupState | null>): Promise<void> {
    const backup = await attempt("notice.backupFailed", call);
    if (backup) set({ backup });
  }

  async function exported<T>(call: () => Promise<T | null>): Promise<T | null> {
    return (await settle()) ? attempt("notice.exportFailed", call) : null;
  }

  return {
    async load() {
      const isFirst = get().backup === null;
      await refresh(host.getBackupState);
      if (isFirst && get().backup?.isFolderLost) notify("warning", "notice.backupFolderLost");
    },
    chooseFolder: () => refresh(host.chooseBackupFolder),
    clearFolder: () => refresh(host.clearBackupFolder),
    setOptions: (options) => refresh(() => host.setBackupOptions(options)),
    async backupNow() {
      await settle(); // a disk that takes no more is all the more reason for a copy elsewhere
      await refresh(host.runBackupNow);
    },
    async reveal(which) {
      await attempt("notice.revealFailed", () => host.revealFolder(which));
    },
    exportDocx: (rootId) => exported(() => host.exportDocx(rootId)),
    exportScenesDocx: (sceneIds, title) => exported(() => host.exportScenesDocx(sceneIds, title)),
    exportGlossaryDocx: (options) => exported(() => host.exportGlossaryDocx(options)),
    exportPdf(job) {
      set({ isPrinting: true });
      return exported(() => host.exportPdf(job)).finally(() => set({ isPrinting: false }));
    },
  };
}
