import { existsSync } from "node:fs";
import { extname, join } from "node:path";
import type { Dialogs, FileFilter } from "../shell";
import { runProgram } from "./runProgram";

const CANCELLED = 1;
/** Stands between two chosen paths; no path of the desktop's has it inside. */
const BETWEEN = "//";

/**
 * The desktop's own file dialogs. Only one is open at a time: a newer one takes the place of the last.
 * Where nothing says otherwise, choosing a folder starts in `documents`.
 */
export function zenityDialogs(documents: string): Dialogs & { bringForward(): void; close(): void } {
  /** Runs once more when it has to come forward. */
  let open = { isWanted: false, program: new AbortController() };

  function close(): void {
    open.isWanted = false;
    open.program.abort();
  }

  async function ask(title: string, args: readonly string[]): Promise<string[] | null> {
    close();
    const dialog = { isWanted: true, program: new AbortController() };
    open = dialog;
    while (dialog.isWanted) {
      dialog.program = new AbortController();
      const { signal } = dialog.program;
      const { exitCode, output, errors } = await runProgram(
        "zenity",
        ["--file-selection", `--title=${title}`, ...args],
        { aptPackage: "zenity", signal },
      );
      if (exitCode === 0) return output.replace(/\n$/, "").split(BETWEEN);
      if (exitCode === CANCELLED) return null;
      if (!signal.aborted) throw new Error(`No se pudo abrir el diálogo. ${errors.trim()}`);
    }
    return null;
  }

  const dialogs: Dialogs = {
    async pickFolder({ title, startFolder = documents }) {
      // The final slash opens the folder instead of selecting it in its parent.
      return (await ask(title, ["--directory", `--filename=${join(startFolder, "/")}`]))?.[0] ?? null;
    },
    pickFiles: ({ title, filter }) => ask(title, ["--multiple", `--separator=${BETWEEN}`, filterOption(filter)]),
    async saveFile({ title, filter, proposedPath }) {
      const options = ["--save", "--confirm-overwrite", `--filename=${proposedPath}`, filterOption(filter)];
      const path = (await ask(title, options))?.[0];
      if (!path || hasExtension(path, filter)) return path ?? null;
      const fullPath = `${path}.${filter.extensions[0]}`;
      // The author was asked about the name as typed; a file of the full name is replaced only with a yes to that.
      return existsSync(fullPath) ? dialogs.saveFile({ title, filter, proposedPath: fullPath }) : fullPath;
    },
  };
  return { ...dialogs, bringForward: () => open.program.abort(), close };
}

/** Patterns tell capitals apart, and cameras write .JPG. */
function filterOption({ name, extensions }: FileFilter): string {
  const patterns = extensions.flatMap((extension) => [`*.${extension}`, `*.${extension.toUpperCase()}`]);
  return `--file-filter=${name} | ${patterns.join(" ")}`;
}

function hasExtension(path: string, { extensions }: FileFilter): boolean {
  return extensions.includes(extname(path).slice(1).toLowerCase());
}
