import { join } from "node:path";
import {
  createBackupManager,
  createCopyReader,
  createLastPlaces,
  createRecentList,
  createUnsavedWork,
  LocalFolderStore,
  ProjectService,
} from "@marlevo/core";
import type { EventChannel, Events } from "../shared/events";
import { createAssistantService } from "./assistant/createAssistantService";
import { openCloudSettings } from "./cloud/cloudSettings";
import { createCloud } from "./cloud/createCloud";
import { readFirebaseConfig } from "./cloud/firebaseConfig";
import { deviceIdentity } from "./deviceIdentity";
import { bookBuilders } from "./export/bookBuilders";
import { NodeFileSystem } from "./files/nodeFileSystem";
import { NodeImportSource } from "./files/nodeImportSource";
import { createPreviews } from "./files/previews";
import { createManuscriptReader } from "./import/manuscriptReader";
import type { Services } from "./ipc/createHandlers";
import { createPress } from "./print/press";
import { openSqliteIndex } from "./search/openSqliteIndex";
import type { Shell } from "./shell/shell";
import { pageFiles } from "./shell/window/pageFiles";
import { ProjectSpellWords } from "./spellWords";

/** The back end's services, which live as long as the application, and where their files lie in the user-data folder. */
export function createServices(
  shell: Shell,
  userData: string,
  pageFolder: string,
  tell: <E extends EventChannel>(channel: E, payload: Events[E]) => void,
): Services {
  const fs = new NodeFileSystem();
  const recents = createRecentList(fs, join(userData, "recent-projects.json"));
  const backups = createBackupManager({ fs, settingsFile: join(userData, "backup-settings.json") });
  const device = deviceIdentity(userData);
  const projects = new ProjectService({
    fs,
    device,
    recents,
    backups,
    manuscripts: { source: new NodeImportSource(), createReader: createManuscriptReader },
    places: createLastPlaces(fs, join(userData, "places")),
    unsaved: createUnsavedWork(fs, join(userData, "unsaved")),
    openIndex: (projectId) => openSqliteIndex(join(userData, "indexes", `${projectId}.sqlite`)),
    onRestored: (damaged) => tell("project:restored", damaged),
  });
  const projectAt = (folder: string) => (projects.isOpen && projects.current.path === folder ? projects.current : null);
  const clouds = createCloud({
    config: readFirebaseConfig(process.env),
    settings: openCloudSettings(fs, join(userData, "cloud-session.json")),
    deviceId: device.deviceId,
    fs,
    secrets: shell.secrets,
    foreignFilesOf: (folder) => (projectAt(folder)?.store ?? new LocalFolderStore(fs, folder, device)).foreign,
    onStatusChange: (status) => tell("cloud:status-changed", status),
    onTaken: (folder, relPaths) => {
      void projectAt(folder)?.takeIn(relPaths);
      tell("project:taken-in", relPaths);
    },
  });
  return {
    dialogs: shell.dialogs,
    folders: shell.folders,
    projects,
    recents,
    backups,
    copies: createCopyReader(fs, backups),
    files: fs,
    loadPreview: createPreviews(fs, join(userData, "previews")),
    builders: bookBuilders,
    press: createPress(shell.hiddenPages, pageFiles(pageFolder), shell.findFonts),
    spellWords: new ProjectSpellWords(shell.spelling),
    ...clouds,
    assistant: createAssistantService({
      fs,
      secrets: shell.secrets,
      settingsFile: join(userData, "assistant-settings.json"),
      logFile: join(userData, "assistant-log.jsonl"),
      url: process.env.MARLEVO_ASSISTANT_URL ?? "https://api.anthropic.com",
    }),
  };
}
