import { listOf } from "../record/storedValues";
import { workAhead } from "../record/workAhead";
import type { FileSystemPort } from "./fileSystemPort";
import type { ProjectPaths } from "./projectPaths";
import { readStoredJson, toFileText } from "./storedJson";

/** So long a shared drive may take to bring a whole file. */
const ARRIVES_WITHIN_MS = 10_000;
const FILES_AT_ONCE = 32;

interface LostRecordsOptions {
  readonly fs: FileSystemPort;
  readonly paths: ProjectPaths;
  readonly onLost: (records: readonly string[]) => void;
}

/**
 * The records that a list had to leave out, since neither their file nor a copy can be read. A shared drive may still be bringing
 * them, so each is looked at once more before the author hears of it. That happens only once: often nothing brings them back.
 */
export function createLostRecords({ fs, paths, onLost }: LostRecordsOptions) {
  const found = new Map<string, () => Promise<boolean>>();
  let told: ReadonlySet<unknown> | undefined;
  let waiting: ReturnType<typeof setTimeout> | undefined;

  async function lookAgain(): Promise<void> {
    const wait = waiting;
    const records = [...found];
    found.clear();
    const known = told ?? (await readTold());
    const lost: string[] = [];
    const look = async ([record, isStillDamaged]: (typeof records)[number]) =>
      !known.has(record) && (await isStillDamaged().catch(() => false)) ? [record] : [];
    for await (const news of workAhead(records, FILES_AT_ONCE, look)) {
      if (waiting !== wait) return; // the project was closed
      lost.push(...news);
    }
    waiting = undefined;
    if (found.size > 0) waitForThem();
    told = new Set([...known, ...lost]);
    if (lost.length === 0) return;
    onLost(lost);
    await fs.writeTextAtomic(paths.toldLosses, toFileText([...told])).catch(() => {}); // then the next opening tells it again
  }

  async function readTold(): Promise<ReadonlySet<unknown>> {
    const stored = await readStoredJson(fs, paths.toldLosses).catch(() => null);
    return new Set(stored?.state === "sound" ? listOf(stored.value) : []);
  }

  function waitForThem(): void {
    waiting ??= setTimeout(() => void lookAgain(), ARRIVES_WITHIN_MS);
  }

  return {
    /** By its path in the project: "layout/01ARZ….json". */
    add(record: string, isStillDamaged: () => Promise<boolean>): void {
      found.set(record, isStillDamaged);
      waitForThem();
    },
    /** The next project must not be blamed. */
    forget(): void {
      clearTimeout(waiting);
      waiting = undefined;
      found.clear();
    },
  };
}
