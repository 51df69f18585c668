import {
  classifyRecordPath,
  type FileSystemPort,
  JOINED_KINDS,
  joinPath,
  SYNC_AGREED_DIR,
  type SyncRecord,
} from "@marlevo/core";
import { hashText } from "./scanLocalProject";

/**
 * The outline, the scenes and the small records as both sides last had them, so that what each of them makes of one can be
 * joined. Nothing else hangs on these files: where one is missing, the author is asked.
 */
export function createAgreedTexts(fs: FileSystemPort, folder: string) {
  const directory = joinPath(folder, SYNC_AGREED_DIR);
  const fileOf = (sha256: string) => joinPath(directory, `${sha256}.json`);
  const known = fs.list(directory).then((names) => new Set(names.map((name) => name.replace(/\.json$/, ""))));

  return {
    /** For a text that lies in the project's folder at this moment. */
    async keep(relPath: string, sha256: string): Promise<void> {
      if (!isKept(relPath) || (await known).has(sha256)) return;
      (await known).add(sha256);
      await fs.copyFile(joinPath(folder, relPath), fileOf(sha256)).catch(() => {});
    },
    /** For one that is known, but lies nowhere in the folder. */
    async write({ relPath, sha256, payload }: SyncRecord): Promise<void> {
      if (!isKept(relPath) || (await known).has(sha256)) return;
      (await known).add(sha256);
      await fs.writeTextAtomic(fileOf(sha256), payload).catch(() => {});
    },
    /** null when it is not there, or was changed while it was copied. */
    async read(sha256: string | undefined): Promise<string | null> {
      const text = sha256 === undefined ? null : await fs.readText(fileOf(sha256)).catch(() => null);
      return text !== null && hashText(text) === sha256 ? text : null;
    },
    async forgetOthers(needed: ReadonlySet<string>): Promise<void> {
      for (const sha256 of await known) if (!needed.has(sha256)) await fs.remove(fileOf(sha256));
    },
  };
}

function isKept(relPath: string): boolean {
  const kind = classifyRecordPath(relPath);
  return kind !== null && JOINED_KINDS.has(kind);
}

export type AgreedTexts = ReturnType<typeof createAgreedTexts>;
