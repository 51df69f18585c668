import { createBackupManager } from "../backup/backupManager";
import { createCopyReader } from "../backup/copyReader";
import { memoryImportSource } from "../import/memoryImportSource";
import { parseTxt } from "../import/parseTxt";
import { MemoryFiles } from "../store/memoryFiles";
import type { DamagedRecords } from "../store/records";
import { MemorySearchIndex } from "../text/memorySearchIndex";
import { createLastPlaces } from "./lastPlaces";
import type { ManuscriptReader } from "./projectImports";
import { ProjectService } from "./projectService";
import { createRecentList } from "./recentList";
import { createUnsavedWork } from "./unsavedWork";

interface MemoryProjectsOptions {
  /** The disk of another one, whose computer has lost its power. */
  readonly files?: MemoryFiles;
  /** Reads the author's files from other programs; without it each is plain text. */
  readonly parse?: ManuscriptReader["parse"];
  readonly now?: () => Date;
  readonly onRestored?: (damaged: DamagedRecords) => void;
}

/** The application's own projects and copies, on a disk in memory: for tests, and for the page in a plain browser. */
export function memoryProjects({
  files = new MemoryFiles(),
  parse = async ({ bytes }, reading) => parseTxt(bytes, reading),
  now = () => new Date(),
  onRestored = () => {},
}: MemoryProjectsOptions = {}) {
  const recents = createRecentList(files, "/datos/recent-projects.json", now);
  const backups = createBackupManager({ fs: files, settingsFile: "/datos/backup-settings.json", tickMs: 0, now });
  const projects = new ProjectService({
    fs: files,
    device: { deviceId: "escritorio", deviceName: "Escritorio", heartbeatMs: 0 },
    recents,
    backups,
    manuscripts: { source: memoryImportSource(files), createReader: () => ({ parse, close: async () => {} }) },
    places: createLastPlaces(files, "/datos/places"),
    unsaved: createUnsavedWork(files, "/datos/unsaved"),
    openIndex: async () => new MemorySearchIndex(),
    onRestored,
    now,
  });
  return { files, recents, backups, projects, copies: createCopyReader(files, backups) };
}
