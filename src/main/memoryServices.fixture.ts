import { type DamagedRecords, LocalFolderStore, type MemoryFiles, memoryProjects } from "@marlevo/core";
import * as builders from "@marlevo/core/books";
import { parseManuscriptFile } from "@marlevo/core/manuscripts";
import { createAssistantService } from "./assistant/createAssistantService";
import { openCloudSettings } from "./cloud/cloudSettings";
import { type Cloud, createCloud } from "./cloud/createCloud";
import { createPreviews } from "./files/previews";
import type { Services } from "./ipc/createHandlers";
import { ProjectSpellWords } from "./spellWords";

/** The back end's services for tests, on a disk in memory. `choices` are the author's answers to the next dialogs; without one they cancel. */
export function memoryServices({ now = () => new Date(), onRestored = (_damaged: DamagedRecords) => {} } = {}) {
  const { files, ...books } = memoryProjects({ parse: parseManuscriptFile, now, onRestored });
  const choices: string[] = [];
  const revealed: string[] = [];
  const choose = async () => choices.shift() ?? null;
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
    ...books,
    files,
    loadPreview: createPreviews(files, "/datos/previews"),
    builders,
    press: {
      printPdf: async (job) => new TextEncoder().encode(job.body),
      drawPng: async (job) => new TextEncoder().encode(job.body),
    },
    spellWords: new ProjectSpellWords({ add: () => {}, remove: () => {} }),
    ...withoutCloud(files),
    assistant: createAssistantService({
      fs: files,
      secrets: NO_KEYRING,
      settingsFile: "/datos/assistant-settings.json",
      logFile: "/datos/assistant-log.jsonl",
      url: "http://sin.red",
    }),
  };
  return { ...services, services, files, choices, revealed };
}

const NO_KEYRING = { available: async () => false, encrypt: refuse, decrypt: refuse };

/** The real service on a computer that knows no cloud. */
function withoutCloud(fs: MemoryFiles): Cloud {
  return createCloud({
    config: null,
    settings: openCloudSettings(fs, "/datos/cloud-session.json"),
    deviceId: "escritorio",
    fs,
    secrets: NO_KEYRING,
    foreignFilesOf: (folder) => new LocalFolderStore(fs, folder).foreign,
  });
}

async function refuse(): Promise<never> {
  throw new Error("No hay llavero.");
}
