import { nameOfRecord } from "../sync/namesOfRecords";
import type { Backups } from "./backups";
import { inFileOrder } from "./fileQueue";
import type { FileSystemPort } from "./fileSystemPort";
import { joinPath } from "./joinPath";
import type { ProjectPaths } from "./projectPaths";
import type { RecordFiles } from "./recordFiles";
import { setAside } from "./setAside";
import { timeInFileName } from "./storedJson";

interface ForeignFilesOptions {
  readonly fs: FileSystemPort;
  readonly paths: ProjectPaths;
  readonly now: () => Date;
  readonly backups: Backups;
  readonly records: RecordFiles;
}

/** Files as another device wrote them, byte by byte. They wait in line with the author's own saves, and replace nothing without a copy. */
export function createForeignFiles({ fs, paths, now, backups, records }: ForeignFilesOptions) {
  /** False: the file no longer holds what the caller has seen, and stays. null stands for a file that is not there. */
  function replaceText(relPath: string, seen: string | null, text: string): Promise<boolean> {
    const file = joinPath(paths.root, relPath);
    return inFileOrder(file, async () => {
      await records.requireProjectFolder();
      try {
        await fs.writeTextInTurn(file, text, () => makeRoom(relPath, file, seen));
        records.giveUp(file);
        return true;
      } catch (error) {
        if (error instanceof ChangedFile) return false;
        throw error;
      }
    });
  }

  async function makeRoom(relPath: string, file: string, seen: string | null): Promise<void> {
    const version = await fs.versionOf(file);
    const present = version === null ? null : await fs.readText(file);
    if (present !== seen) throw new ChangedFile();
    if (version === null || (await backups.keep(file, copiesOf(relPath), version))) return;
    throw new Error(`No se pudo guardar una copia de ${nameOfRecord(relPath)} antes del cambio.`);
  }

  /** In a folder of its own beside the automatic copies of the record, which make room for newer ones. */
  async function keepText(relPath: string, text: string): Promise<void> {
    await fs.writeTextAtomic(joinPath(copiesOf(relPath), "conflictos", `${timeInFileName(now())}.json`), text);
  }

  /** For pictures and fonts. What was there before is set aside. */
  function replaceBytes(relPath: string, bytes: Uint8Array): Promise<void> {
    const file = joinPath(paths.root, relPath);
    return inFileOrder(file, async () => {
      await records.requireProjectFolder();
      if (await fs.exists(file)) await setAside(fs, paths, file, now());
      await fs.writeBytesAtomic(file, bytes);
    });
  }

  const copiesOf = (relPath: string) => joinPath(paths.backupsDir, relPath.replace(/\.json$/, ""));

  return { replaceText, keepText, replaceBytes };
}

export type ForeignFiles = ReturnType<typeof createForeignFiles>;

class ChangedFile extends Error {}
