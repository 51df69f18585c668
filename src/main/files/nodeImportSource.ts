import type { Dirent } from "node:fs";
import { readdir, readFile, stat } from "node:fs/promises";
import type { ImportSource, ImportSourceEntry } from "@marlevo/core";

/** The author's own manuscripts: it can look at them and has no way to change them. */
export class NodeImportSource implements ImportSource {
  async list(directory: string): Promise<readonly ImportSourceEntry[]> {
    const entries = await readdir(directory, { withFileTypes: true });
    return Promise.all(
      entries.map(async (entry) => {
        const status = entry.isFile() ? await stat(`${directory}/${entry.name}`).catch(() => null) : null;
        return { name: entry.name, kind: kindOf(entry), size: status?.size ?? 0, mtimeMs: status?.mtimeMs ?? 0 };
      }),
    );
  }

  readFile(path: string): Promise<Uint8Array> {
    return readFile(path);
  }
}

/** A link is never followed: it may lead back to the folder that holds it. */
function kindOf(entry: Dirent): ImportSourceEntry["kind"] {
  if (entry.isFile()) return "file";
  return entry.isDirectory() ? "directory" : "other";
}
