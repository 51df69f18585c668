import type { BackupManager, BackupSettings, CopyReader, ProjectService } from "@marlevo/core";
import type { Dialogs, Folders } from "../shell/shell";
import { expectObject, expectString } from "./checks";
import type { FamilyHandlers } from "./handlers";
import { pickPlace } from "./pickPlace";

interface BackupHandlersNeeds {
  readonly projects: ProjectService;
  readonly backups: BackupManager;
  readonly copies: CopyReader;
  readonly dialogs: Dialogs;
  readonly folders: Folders;
}

export function backupHandlers(needs: BackupHandlersNeeds): FamilyHandlers<"backup" | "folder"> {
  const { projects, backups, copies, dialogs, folders } = needs;
  return {
    "backup:state": () => backups.state(),
    "backup:copies": () => copies.list(projects.current.store),
    "backup:copy-scenes": ([name]) => copies.listScenes(projects.current.store, expectString(name, "Copia")),
    "backup:copy-scene": ([name, nodeId]) => copies.loadScene(expectString(name, "Copia"), expectString(nodeId, "ID")),
    "backup:choose": async () => {
      const folder = await pickPlace(
        dialogs,
        "Elige la carpeta donde guardar las copias de seguridad (mejor en otro disco o en la nube)",
      );
      return folder === null ? null : backups.setFolder(folder);
    },
    "backup:clear": () => backups.setFolder(null),
    "backup:options": ([options]) => {
      const { intervalMinutes, keep } = expectObject<Partial<BackupSettings>>(options, "Opciones");
      return backups.setOptions({ intervalMinutes, keep }); // which leaves what is no number as it was
    },
    "backup:run": async () => {
      if (projects.current) await backups.runNow(); // without an open project this fails and says so
      return backups.state();
    },

    "folder:reveal": async ([which]) => {
      if (which === "project") await folders.reveal(projects.current.path);
      else if (which === "backups") await folders.open(await backupFolder());
      else throw new TypeError("Carpeta inválida");
      return null;
    },
  };

  async function backupFolder(): Promise<string> {
    const { folder } = (await backups.state()).settings;
    if (folder === null) throw new Error("Todavía no elegiste una carpeta de copias.");
    return folder;
  }
}
