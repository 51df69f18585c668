import { existsSync, readFileSync } from "node:fs";
import { homedir } from "node:os";
import { dirname, join } from "node:path";
import { pathToFileURL } from "node:url";
import type { Folders } from "../shell";
import { runProgram } from "./runProgram";

export function desktopFolders(): Folders {
  return {
    documents: documentsFolder(),
    async reveal(path) {
      if (!(await selectInFileManager(path))) await openFolder(dirname(path));
    },
    open: openFolder,
  };
}

async function openFolder(folder: string): Promise<void> {
  const { exitCode, errors } = await runProgram("xdg-open", [folder], { aptPackage: "xdg-utils" });
  if (exitCode !== 0) throw new Error(errors.trim() || `No se pudo abrir «${folder}».`);
}

/** Most file managers answer to this name; false when none does. */
async function selectInFileManager(path: string): Promise<boolean> {
  const call = [
    "--session",
    "--print-reply",
    "--dest=org.freedesktop.FileManager1",
    "/org/freedesktop/FileManager1",
    "org.freedesktop.FileManager1.ShowItems",
    `array:string:${pathToFileURL(path).href.replaceAll(",", "%2C")}`, // A comma would begin another item.
    "string:",
  ];
  try {
    return (await runProgram("dbus-send", call, { aptPackage: "dbus" })).exitCode === 0;
  } catch {
    return false;
  }
}

/** The desktop writes down where it keeps the author's documents, whose name depends on the language. */
function documentsFolder(): string {
  const settings = join(process.env.XDG_CONFIG_HOME || join(homedir(), ".config"), "user-dirs.dirs");
  const line = existsSync(settings) ? /^XDG_DOCUMENTS_DIR="(.+)"/m.exec(readFileSync(settings, "utf8")) : null;
  const folder = line?.[1]?.replace("$HOME", homedir()) ?? join(homedir(), "Documents");
  return existsSync(folder) ? folder : homedir();
}
