import { accessSync, chmodSync, constants, mkdirSync } from "node:fs";
import { homedir } from "node:os";
import { join, resolve } from "node:path";

/** Where everything lies that belongs to no project. A setting can move it. */
export function userDataFolder(env: NodeJS.ProcessEnv = process.env, platform = process.platform): string {
  return env.MARLEVO_USER_DATA ? resolve(env.MARLEVO_USER_DATA) : join(applicationData(env, platform), "Marlevo");
}

/** For this user alone: the search index holds whole books. Later everything else would fail in there, each thing in its own words. */
export function prepareUserData(folder: string): void {
  try {
    mkdirSync(folder, { recursive: true });
    accessSync(folder, constants.W_OK);
  } catch (error) {
    throw new Error(`La aplicación no puede escribir en «${folder}», donde guarda sus ajustes.`, { cause: error });
  }
  try {
    chmodSync(folder, 0o700);
  } catch {
    // Some disks know no such rights, and the author has chosen this one.
  }
}

function applicationData(env: NodeJS.ProcessEnv, platform: NodeJS.Platform): string {
  if (platform === "win32") return env.APPDATA ?? join(homedir(), "AppData", "Roaming");
  if (platform === "darwin") return join(homedir(), "Library", "Application Support");
  return env.XDG_CONFIG_HOME || join(homedir(), ".config");
}
