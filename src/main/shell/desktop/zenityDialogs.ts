import { existsSync } from "node:fs";
import { extname, join } from "node:path";
import type { Dialogs, FileFilter } from "../shell";
import { runProgram } from "./runProgram";

const CANCELLED = 1;
/** Stands between two chosen paths; no path of the desktop's has it inside. */
const BETWEEN = "//";

/** The desktop's own file dialogs. Only one is open at a time: a newer one takes the place of the last. */
export function zenityDialogs(): Dialogs & { close(): void } {
  let open = new AbortController();

  async function ask(title: string, args: readonly string[]): Promise<string[] | null> {
    open.abort();
    open = new AbortController();
    const { signal } = open;
    const { exitCode, output, errors } = await runProgram("zenity", ["--file-selection", `--title=${title}`, ...args], {
      aptPackage: "zenity",
      signal,
    });
    if (exitCode === CANCELLED || signal.aborted) return null;
    if (exitCode !== 0) throw new Error(`No se pudo abrir el diálogo. ${errors.trim()}`);
    return output.replace(/\n$/, "").split(BETWEEN);
  }

  const dialogs: Dialogs = {
    async pickFolder({ title, startFolder }) {
      // The final slash opens the folder instead of selecting it in its parent.
      const start = startFolder ? [`--filename=${join(startFolder, "/")}`] : [];
      return (await ask(title, ["--directory", ...start]))?.[0] ?? null;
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
  return { ...dialogs, close: () => open.abort() };
}

/** Patterns tell capitals apart, and cameras write .JPG. */
function filterOption({ name, extensions }: FileFilter): string {
  const patterns = extensions.flatMap((extension) => [`*.${extension}`, `*.${extension.toUpperCase()}`]);
  return `--file-filter=${name} | ${patterns.join(" ")}`;
}

function hasExtension(path: string, { extensions }: FileFilter): boolean {
  return extensions.includes(extname(path).slice(1).toLowerCase());
}
