import type { BackupState } from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import { createFileMaking } from "../project/fileMaking";
import type { SecurityStore } from "../projectController";
import type { NoticeKey } from "../projectState";

/** Copies and exports. A file made from the book holds the author's last word, or it is not made. */
export function createSecurity(deps: ControllerDeps, settle: () => Promise<boolean>): SecurityStore {
  const { host, get, set, notify, fail } = deps;
  const makeFile = createFileMaking(deps, settle);
  const exported = <Result>(make: () => Promise<Result | null>) => makeFile("notice.exportFailed", make);
  /** Takes away the notice of what failed last. */
  let forget = () => {};

  async function attempt<T>(key: NoticeKey, task: () => Promise<T>): Promise<T | null> {
    try {
      const done = await task();
      forget();
      return done;
    } catch (error) {
      forget = fail(key, error);
      return null;
    }
  }

  async function refresh(call: () => Promise<BackupState | null>): Promise<void> {
    const backup = await attempt("notice.backupFailed", call);
    if (backup) set({ backup });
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
    exportPdf(job, onProgress) {
      set({ isPrinting: true });
      return exported(() => host.exportPdf(job, onProgress)).finally(() => set({ isPrinting: false }));
    },
  };
}
