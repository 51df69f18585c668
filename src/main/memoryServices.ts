import { MemoryFiles, MemorySearchIndex, memoryImportSource } from "@marlevo/core";
import * as builders from "@marlevo/core/books";
import { parseManuscriptFile } from "@marlevo/core/manuscripts";
import { createBackupManager } from "./backup/backupManager";
import { createCopyReader } from "./backup/copyReader";
import type { Services } from "./ipc/createHandlers";
import { createLastPlaces } from "./project/lastPlaces";
import { ProjectService } from "./project/projectService";
import { createRecentList } from "./project/recentList";
import { ProjectSpellWords } from "./spellWords";

/** The back end's services for tests, on a disk in memory. `choices` are the author's answers to the next dialogs; without one they cancel. */
export function memoryServices({ now = () => new Date(), onRestored = (_ids: readonly string[]) => {} } = {}) {
  const files = new MemoryFiles();
  const choices: string[] = [];
  const revealed: string[] = [];
  const choose = async () => choices.shift() ?? null;
  const recents = createRecentList(files, "/datos/recent-projects.json", now);
  const backups = createBackupManager({ fs: files, settingsFile: "/datos/backup-settings.json", tickMs: 0, now });
  const services: Services = {
    dialogs: {
      pickFolder: choose,
      saveFile: choose,
      pickFiles: async () => choices.splice(0),
    },
    folders: {
      documents: "/documentos",
      reveal: async (path) => void revealed.push(path),
      open: async (path) => void revealed.push(path),
    },
    projects: new ProjectService({
      fs: files,
      device: { deviceId: "escritorio", deviceName: "Escritorio" },
      recents,
      backups,
      manuscripts: {
        source: memoryImportSource(files),
        createReader: () => ({ parse: parseManuscriptFile, close: async () => {} }),
      },
      places: createLastPlaces(files, "/datos/places"),
      openIndex: async () => new MemorySearchIndex(),
      onRestored,
      now,
    }),
    recents,
    backups,
    copies: createCopyReader(files, backups),
    files,
    builders,
    press: {
      printPdf: async (job) => new TextEncoder().encode(job.body),
      drawPng: async (job) => new TextEncoder().encode(job.body),
    },
    spellWords: new ProjectSpellWords({ add: () => {}, remove: () => {} }),
  };
  return { ...services, services, files, choices, revealed };
}
