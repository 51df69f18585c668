import { join } from "node:path";
import { createBackupManager } from "./backup/backupManager";
import { createCopyReader } from "./backup/copyReader";
import { deviceIdentity } from "./deviceIdentity";
import { bookBuilders } from "./export/bookBuilders";
import { NodeFileSystem } from "./files/nodeFileSystem";
import { NodeImportSource } from "./files/nodeImportSource";
import { createManuscriptReader } from "./import/manuscriptReader";
import type { Services } from "./ipc/createHandlers";
import { createPress } from "./print/press";
import { createLastPlaces } from "./project/lastPlaces";
import { ProjectService } from "./project/projectService";
import { createRecentList } from "./project/recentList";
import { openSqliteIndex } from "./search/openSqliteIndex";
import type { Shell } from "./shell/shell";
import { pageFiles } from "./shell/window/pageFiles";
import { ProjectSpellWords } from "./spellWords";

/** The back end's services, which live as long as the application, and where their files lie in the user-data folder. */
export function createServices(
  shell: Shell,
  userData: string,
  pageFolder: string,
  onRestored: (ids: readonly string[]) => void,
): Services {
  const fs = new NodeFileSystem();
  const recents = createRecentList(fs, join(userData, "recent-projects.json"));
  const backups = createBackupManager({ fs, settingsFile: join(userData, "backup-settings.json") });
  const projects = new ProjectService({
    fs,
    device: deviceIdentity(userData),
    recents,
    backups,
    manuscripts: { source: new NodeImportSource(), createReader: createManuscriptReader },
    places: createLastPlaces(fs, join(userData, "places")),
    openIndex: (projectId) => openSqliteIndex(join(userData, "indexes", `${projectId}.sqlite`)),
    onRestored,
  });
  return {
    dialogs: shell.dialogs,
    folders: shell.folders,
    projects,
    recents,
    backups,
    copies: createCopyReader(fs, backups),
    files: fs,
    builders: bookBuilders,
    press: createPress(shell.hiddenPages, pageFiles(pageFolder)),
    spellWords: new ProjectSpellWords(shell.spelling),
  };
}
