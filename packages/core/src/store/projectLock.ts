import { ProjectLockedError } from "../record/errors";
import { newId } from "../record/id";
import { inFileOrder } from "./fileQueue";
import type { FileSystemPort } from "./fileSystemPort";
import { lockOutcome } from "./lockOutcome";
import type { LockRecord } from "./lockRecord";
import type { ProjectPaths } from "./projectPaths";
import { readStoredJson, toFileText } from "./storedJson";

interface LockOptions {
  readonly fs: FileSystemPort;
  readonly paths: ProjectPaths;
  readonly now: () => Date;
  readonly deviceId: string;
  readonly deviceName: string;
  readonly trustSameDevice: boolean;
  readonly lockStaleMs: number;
  readonly heartbeatMs: number;
}

/** The file that tells other devices that the project is open here. */
export function createProjectLock({ fs, paths, now, heartbeatMs, ...device }: LockOptions) {
  const sessionId = newId();
  let acquiredAt: string | null = null;
  /** A lock that nobody holds any more and that a full disk kept from being replaced. */
  let abandoned: string | undefined;
  let heartbeat: ReturnType<typeof setInterval> | undefined;

  /** A disk that takes no lock is no reason to keep the author from the text. Each beat tries again. */
  async function acquire(
    takeOverLock: boolean,
  ): Promise<{ readonly crashed: LockRecord | null; readonly cannotSave: boolean }> {
    const found = await read();
    const outcome = lockOutcome(found, { ...device, sessionId, takeOverLock }, now());
    if (found && outcome === "refused") throw new ProjectLockedError(found);
    const since = found?.sessionId === sessionId ? found.acquiredAt : now().toISOString();
    abandoned = found?.sessionId;
    acquiredAt = since;
    const cannotSave = await write(since).then(
      () => false,
      () => true,
    );
    return { crashed: outcome === "opens-after-crash" ? found : null, cannotSave };
  }

  function startHeartbeat(): void {
    if (heartbeatMs <= 0 || heartbeat !== undefined) return;
    heartbeat = setInterval(() => renew().catch(() => {}), heartbeatMs); // the next beat tries again
  }

  /** One task of the file's queue, like the release: a beat under way never brings back a lock already given up. */
  function renew(): Promise<void> {
    return inFileOrder(paths.lock, async () => {
      if (acquiredAt === null || !(await fs.isDirectory(paths.root))) return;
      const found = await read();
      if (!found || found.sessionId === sessionId || found.sessionId === abandoned) await write(acquiredAt);
    });
  }

  function release(): Promise<void> {
    clearInterval(heartbeat);
    heartbeat = undefined;
    return inFileOrder(paths.lock, async () => {
      acquiredAt = null;
      if ((await read())?.sessionId === sessionId) await fs.remove(paths.lock);
    });
  }

  /** A lock that cannot be read is no lock. */
  async function read(): Promise<LockRecord | null> {
    const stored = await readStoredJson(fs, paths.lock).catch(() => null);
    return stored?.state === "sound" && isLockRecord(stored.value) ? stored.value : null;
  }

  async function write(since: string): Promise<void> {
    const { deviceId, deviceName } = device;
    const heartbeatAt = now().toISOString();
    const lock: LockRecord = { deviceId, deviceName, sessionId, acquiredAt: since, heartbeatAt, schemaVersion: 1 };
    await fs.writeTextAtomic(paths.lock, toFileText(lock));
    abandoned = undefined;
  }

  return { acquire, startHeartbeat, release, isHeld: () => acquiredAt !== null };
}

export type ProjectLock = ReturnType<typeof createProjectLock>;

function isLockRecord(value: unknown): value is LockRecord {
  return typeof value === "object" && value !== null && "sessionId" in value && typeof value.sessionId === "string";
}
