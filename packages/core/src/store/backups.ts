import { surplusCopies } from "../backup/surplusCopies";
import type { FileSystemPort, FileVersion } from "./fileSystemPort";
import { joinPath } from "./joinPath";
import { timeInFileName } from "./storedJson";

interface BackupOptions {
  readonly fs: FileSystemPort;
  readonly now: () => Date;
  readonly backupMinIntervalMs: number;
  readonly backupKeep: number;
}

/** The automatic copies of single records: the file as it was before a save replaced it. */
export function createBackups({ fs, now, backupMinIntervalMs, backupKeep }: BackupOptions) {
  const latest = new Map<string, { readonly version: FileVersion; readonly at: number }>();

  /**
   * Copies this version of a file, unless that is done already. Versions that this store wrote itself follow each other
   * with every pause in typing, so one in a while is enough; what somebody else wrote always gets its copy. False: there is none.
   */
  async function keep(file: string, folder: string, version: FileVersion, isOwnWork = false): Promise<boolean> {
    const last = latest.get(folder);
    const time = now().getTime();
    if (last?.version === version) return true;
    if (last && isOwnWork && Math.abs(time - last.at) < backupMinIntervalMs) return false;
    try {
      const others = await list(folder);
      if (last || !(await isCopied(file, folder, others[0]))) {
        await add(folder, others, (copy) => fs.copyFile(file, copy));
      }
      latest.set(folder, { version, at: time });
      return true;
    } catch {
      return false; // No reason to refuse what the author typed. The next save tries again.
    }
  }

  /** For a text that no file has any more. */
  async function keepText(folder: string, text: string): Promise<void> {
    await add(folder, await list(folder), (copy) => fs.writeTextAtomic(copy, text));
  }

  async function add(
    folder: string,
    others: readonly string[],
    write: (copy: string) => Promise<unknown>,
  ): Promise<void> {
    const name = nameOfCopy(now().getTime(), others[0]);
    await write(joinPath(folder, name));
    const surplus = surplusCopies([name, ...others], backupKeep, timeOfCopy);
    for (const old of surplus) await fs.remove(joinPath(folder, old));
  }

  /** The last session copied it when it closed. */
  async function isCopied(file: string, folder: string, newest: string | undefined): Promise<boolean> {
    if (!newest) return false;
    const copy = await fs.readText(joinPath(folder, newest)).catch(() => null);
    return copy === (await fs.readText(file));
  }

  /** The names of the copies, newest first. */
  async function list(folder: string): Promise<readonly string[]> {
    const names = await fs.list(folder);
    return names.filter((name) => Number.isFinite(timeOfCopy(name))).sort((a, b) => timeOfCopy(b) - timeOfCopy(a));
  }

  return { keep, keepText, list };
}

export type Backups = ReturnType<typeof createBackups>;

/** Later than every other, whatever the clock says: copies made while it was wrong must not pass for the newest for ever. */
function nameOfCopy(time: number, newest = ""): string {
  const after = timeOfCopy(newest) || 0;
  return `${timeInFileName(new Date(Math.max(time, after + 1)))}.json`;
}

/** NaN for a file that is no copy. */
function timeOfCopy(name: string): number {
  return Date.parse(name.replace(/T(\d\d)-(\d\d)-(.*)\.json$/, "T$1:$2:$3"));
}
