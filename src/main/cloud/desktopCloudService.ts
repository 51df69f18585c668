import {
  type ChapterAccess,
  type CloudProjectSummary,
  type CloudStatus,
  type FileSystemPort,
  type ForeignFiles,
  type MiradelaPublishInput,
  type MiradelaWorkState,
  reasonOf,
  type SyncConflict,
  type SyncConflictChoice,
  type SyncResult,
  type SyncSummary,
  withSlashes,
} from "@marlevo/core";
import { CloudAccount, type CloudAccountOptions } from "./cloudAccount";
import { LostConnectionError } from "./cloudHttp";
import type { CloudService } from "./cloudService";
import { resolveSyncConflict } from "./resolveSyncConflict";
import { runProjectSync, type SyncProgress, type SyncRun, type SyncRunNeeds } from "./runProjectSync";
import { describeText } from "./scanLocalProject";
import { createSyncFiles } from "./syncFiles";
import { blockedMessage, progressMessage } from "./syncMessages";

export interface DesktopCloudOptions extends CloudAccountOptions {
  readonly deviceId: string;
  readonly fs: FileSystemPort;
  /** The way into a project's folder, through its store when it is open. */
  readonly foreignFilesOf: (folder: string) => ForeignFiles;
  readonly onStatusChange?: (status: CloudStatus) => void;
  /** Files of the open project were written from elsewhere. */
  readonly onTaken?: (folder: string, relPaths: readonly string[]) => void;
  readonly pushDebounceMs?: number;
  readonly retryMs?: number;
}

/** A pause this long usually ends a paragraph; each save before it puts the sync off again. */
const PUSH_DEBOUNCE_MS = 8000;
const RETRY_MS = 60_000;
const PROGRESS_INTERVAL_MS = 200;
const TELLS_AFTER_MS = 50;
/** Two devices at work on one book could otherwise keep each other busy for ever. */
const MAX_RUNS_IN_A_ROW = 3;
/** Of a folder that a book is still on its way into. */
const DRAFT_SUFFIX = ".descarga";

const NOTHING_SYNCED: SyncSummary = { state: "disabled", lastSyncedAt: null, pendingCount: 0, conflictCount: 0 };

/** The sync of the open project with the author's account. Runs, settled conflicts and downloads take their turns. */
export class DesktopCloudService implements CloudService {
  private readonly now: () => Date;
  private readonly account: CloudAccount;
  private projectPath: string | null = null;
  private isOfOtherAccount = false;
  private summary = NOTHING_SYNCED;
  private taken: CloudStatus["taken"] = { turn: 0, relPaths: [] };
  private readonly untold: string[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;
  private lastTask: Promise<unknown> = Promise.resolve();
  private flight: Promise<SyncResult | null> | null = null;
  private stopFlight = new AbortController();
  private isRunning = false;
  private needsAnotherRun = false;

  constructor(private readonly options: DesktopCloudOptions) {
    this.now = options.now ?? (() => new Date());
    this.account = new CloudAccount(options);
  }

  // The account

  async status(): Promise<CloudStatus> {
    this.emit(); // who is signed in is known here; the cloud may take its time
    await this.account.readQuota();
    await this.lookAtProject();
    const { state } = this.summary;
    if (!this.account.isEnabled(this.projectPath)) this.summary = NOTHING_SYNCED;
    else if (this.summary.conflictCount > 0) this.summary = { ...this.summary, state: "conflict" };
    else if (state === "disabled" || state === "conflict") this.summary = { ...this.summary, state: "idle" };
    return this.emit();
  }

  async signInEmail(email: string, password: string): Promise<CloudStatus> {
    await this.stopSync();
    await this.account.signIn(email, password);
    return this.followAccount();
  }

  async signUpEmail(email: string, password: string, displayName?: string): Promise<CloudStatus> {
    await this.stopSync();
    await this.account.signUp(email, password, displayName);
    return this.followAccount();
  }

  async signOut(): Promise<CloudStatus> {
    await this.stopSync();
    await this.account.signOut();
    this.summary = NOTHING_SYNCED;
    return this.emit();
  }

  sendPasswordReset = (email: string) => this.account.sendPasswordReset(email);
  resendVerification = () => this.account.resendVerification();

  async refreshAccount(): Promise<CloudStatus> {
    await this.account.refresh();
    return this.status();
  }

  // The open project

  async setActiveProject(path: string | null): Promise<void> {
    const folder = path === null ? null : normPath(path);
    if (folder !== this.projectPath) {
      await this.stopSync();
      this.untold.length = 0;
    }
    this.projectPath = folder;
    await this.followAccount();
  }

  notifyLocalWrite(): void {
    if (!this.account.isEnabled(this.projectPath)) return;
    this.summary = { ...this.summary, pendingCount: this.summary.pendingCount + 1 };
    this.needsAnotherRun = true;
    this.emit();
    this.syncLater();
  }

  async setProjectSyncEnabled(enabled: boolean): Promise<CloudStatus> {
    const { projectPath, account } = this;
    if (projectPath === null) throw new Error("Abrí un proyecto para configurar su sincronización en la nube.");
    if (enabled && account.uid === null) throw new Error(signInFirst("antes de activar la nube"));
    await account.setEnabled(projectPath, enabled);
    if (enabled) await this.syncNow();
    else this.summary = NOTHING_SYNCED;
    return this.emit();
  }

  /** During a run it answers with that run, which goes on until the saves of this moment are in the cloud too. */
  async syncNow(): Promise<SyncResult | null> {
    const { projectPath, account } = this;
    const { uid } = account;
    if (this.flight) return this.flight;
    if (uid === null || !account.isEnabled(projectPath)) return null;
    this.stopFlight = new AbortController();
    const { signal } = this.stopFlight;
    const flight = this.inOrder(async () => {
      this.isRunning = true;
      return this.runUntilCalm(projectPath, uid, signal);
    }).finally(() => {
      this.isRunning = false;
      if (this.flight === flight) this.flight = null;
    });
    this.flight = flight;
    return flight;
  }

  async listCloudProjects(): Promise<readonly CloudProjectSummary[]> {
    const { uid } = this.account;
    return uid === null ? [] : this.account.portFor(uid).listProjects();
  }

  async folderOfCloudProject(projectId: string): Promise<string | null> {
    const found: string[] = [];
    for (const folder of this.account.enabledFolders) {
      if ((await createSyncFiles(this.options.fs, folder).projectId()) === projectId) found.push(folder);
    }
    return found.find((folder) => folder === this.projectPath) ?? found[0] ?? null;
  }

  async takeUpFolder(projectId: string, folder: string): Promise<boolean> {
    const isThere = (await createSyncFiles(this.options.fs, folder).projectId()) === projectId;
    if (isThere) await this.account.setEnabled(normPath(folder), true);
    return isThere;
  }

  /** Into a new folder. When the book does not arrive, nothing of it stays: what is there would pass for all of it. */
  async pullCloudProjectToFolder(projectId: string, givenFolder: string): Promise<SyncResult> {
    const { uid } = this.account;
    if (uid === null) throw new Error(signInFirst("para descargar proyectos de la nube"));
    const folder = normPath(givenFolder);
    const { fs } = this.options;
    return this.inOrder(async () => {
      if (await fs.exists(folder)) throw new Error(`Ya existe «${folder}».`);
      const draft = folder + DRAFT_SUFFIX;
      await fs.remove(draft); // of a download that was cut off with the application
      await fs.ensureDir(draft);
      try {
        const needs = { ...this.runNeeds(draft, uid), projectId };
        let run = await runProjectSync(needs);
        for (let runs = 1; isIncomplete(run) && runs < MAX_RUNS_IN_A_ROW; runs++) run = await runProjectSync(needs);
        if (run.isUnfinished || !(await fs.exists(`${draft}/project.json`))) {
          throw new Error("El proyecto no llegó entero de la nube. Volvé a intentar.");
        }
        await this.account.setEnabled(folder, true);
        await fs.rename(draft, folder);
        return run.result;
      } catch (error) {
        await fs.remove(draft).catch(() => {}); // what failed first is what the author needs to know
        throw error;
      }
    });
  }

  /** With the text that stands in the project now, for the author may have written on since. */
  async listConflicts(): Promise<readonly SyncConflict[]> {
    if (this.projectPath === null) return [];
    const files = createSyncFiles(this.options.fs, this.projectPath);
    return Promise.all(
      (await files.listConflicts()).map(async (conflict) => {
        const localPayload = await files.readText(conflict.relPath).catch(() => null);
        if (localPayload === null || localPayload === conflict.localPayload) return conflict;
        const { rev, updatedAt, sha256 } = describeText(conflict.relPath, localPayload);
        return { ...conflict, localPayload, localRev: rev, localUpdatedAt: updatedAt, localSha256: sha256 };
      }),
    );
  }

  async resolveConflict(conflictId: string, choice: SyncConflictChoice) {
    const { projectPath } = this;
    const { uid } = this.account;
    if (uid === null || projectPath === null) throw new Error("No hay sesión de nube ni proyecto abierto.");
    const resolved = await this.inOrder(async () => {
      const files = createSyncFiles(this.options.fs, projectPath);
      const conflict = (await files.listConflicts()).find(({ id }) => id === conflictId);
      if (!conflict) throw new Error("El conflicto ya fue resuelto o no existe.");
      const copy = await resolveSyncConflict(this.runNeeds(projectPath, uid), conflict, choice);
      return { resolvedPath: conflict.relPath, ...copy };
    });
    this.tellTaken(); // before the answer: a window that still held the other text would keep it as if somebody had changed the file
    await this.status();
    this.needsAnotherRun = true;
    void this.syncNow(); // brings the choice to the other devices
    return resolved;
  }

  // The reading showcase

  async miradelaLoadState(workId: string): Promise<MiradelaWorkState | null> {
    return this.account.uid === null ? null : this.account.showcase().loadState(workId);
  }

  async miradelaPublish(input: MiradelaPublishInput): Promise<MiradelaWorkState> {
    return this.showcase("antes de publicar en La Miradela").publish(input);
  }

  async miradelaInviteReader(workId: string, email: string, name: string, allowedChapters: ChapterAccess) {
    return this.showcase("para invitar lectores").inviteReader(workId, email, name, allowedChapters);
  }

  async miradelaUpdateReader(
    workId: string,
    readerKey: string,
    source: "invite" | "application",
    status: "active" | "revoked",
    allowedChapters: ChapterAccess,
  ) {
    const showcase = this.showcase("para gestionar permisos");
    return showcase.updateReader(workId, readerKey, source, status, allowedChapters);
  }

  private showcase(purpose: string) {
    if (this.account.uid === null) throw new Error(signInFirst(purpose));
    return this.account.showcase();
  }

  // Syncing

  /** Runs again while something has changed under its hands, here or in the cloud. */
  private async runUntilCalm(folder: string, uid: string, signal: AbortSignal): Promise<SyncResult | null> {
    const { account } = this;
    /** Whatever happened since, a run tells only about its own situation. */
    const isCurrent = () => !signal.aborted && this.projectPath === folder && account.uid === uid;
    const show = (change: Partial<SyncSummary>) => {
      if (!isCurrent() || !account.isEnabled(folder)) return;
      const { message: _, ...summary } = this.summary;
      this.summary = { ...summary, ...change };
      this.emit();
    };

    if (!account.emailVerified) {
      show({ state: "error", message: "Verificá tu correo electrónico antes de sincronizar con la nube." });
      return null;
    }
    let result: SyncResult | null = null;
    try {
      for (let runs = 1; runs <= MAX_RUNS_IN_A_ROW && isCurrent(); runs++) {
        this.needsAnotherRun = false;
        const pendingBefore = this.summary.pendingCount;
        const onProgress = this.progressTeller(show);
        const run = await runProjectSync({ ...this.runNeeds(folder, uid, signal), onProgress, signal });
        result = joined(result, run);
        await account.readQuota();
        const conflictCount = (await createSyncFiles(this.options.fs, folder).listConflicts()).length;
        if (isCurrent()) this.isOfOtherAccount = false;
        show({ ...summaryOf(run.result, conflictCount), pendingCount: this.summary.pendingCount - pendingBefore });
        if (!run.isUnfinished && !this.needsAnotherRun) break;
        if (runs === MAX_RUNS_IN_A_ROW && isCurrent()) this.syncLater();
      }
    } catch (error) {
      show(failureOf(error));
      if (isCurrent()) this.retryLater();
      return null;
    }
    return result;
  }

  private progressTeller(show: (change: Partial<SyncSummary>) => void) {
    let toldAt = Number.NEGATIVE_INFINITY;
    return (progress: SyncProgress) => {
      const isStep = progress.phase === "sync" && progress.completed !== progress.total;
      const time = this.now().getTime();
      if (isStep && time - toldAt < PROGRESS_INTERVAL_MS) return;
      toldAt = time;
      show({ state: "syncing", message: progressMessage(progress) });
    };
  }

  private syncLater(): void {
    clearTimeout(this.timer);
    const delayMs = this.options.pushDebounceMs ?? PUSH_DEBOUNCE_MS;
    this.timer = setTimeout(() => void this.syncNow(), delayMs).unref();
  }

  /** Asks quietly until the cloud answers: the author may write nothing more here that would start a sync. */
  private retryLater(): void {
    clearTimeout(this.timer);
    const timer = setTimeout(async () => {
      const isBack = await this.account.readQuota();
      if (this.timer !== timer) return; // a save has come meanwhile, or another project
      if (isBack) void this.syncNow();
      else this.retryLater();
    }, this.options.retryMs ?? RETRY_MS).unref();
    this.timer = timer;
  }

  /** Completes when no run writes into the project any more. One that only waits for its turn will find that it is over. */
  private async stopSync(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.stopFlight.abort();
    if (this.isRunning) await this.flight;
    this.flight = null;
  }

  /** What the open project shows under the account of this moment. Its first sync starts by itself. */
  private async followAccount(): Promise<CloudStatus> {
    await this.lookAtProject();
    const isEnabled = this.account.isEnabled(this.projectPath);
    const { lastSyncedAt, conflictCount } = this.summary;
    const state = conflictCount > 0 ? "conflict" : "idle";
    this.summary = isEnabled ? { state, lastSyncedAt, pendingCount: 0, conflictCount } : NOTHING_SYNCED;
    const status = this.emit();
    if (isEnabled) void this.syncNow();
    return status;
  }

  private async lookAtProject(): Promise<void> {
    const folder = this.projectPath;
    if (folder === null) return;
    const files = createSyncFiles(this.options.fs, folder);
    const [conflicts, lastUid] = await Promise.all([files.listConflicts().catch(() => []), files.lastUid()]);
    if (folder !== this.projectPath) return;
    this.summary = { ...this.summary, conflictCount: conflicts.length };
    this.isOfOtherAccount = lastUid !== null && this.account.uid !== null && lastUid !== this.account.uid;
  }

  /** The window and the search read the file again, soon: until then the author would write on in the text of before. */
  private take(folder: string, relPath: string): void {
    if (folder !== this.projectPath) return;
    this.untold.push(relPath);
    if (this.untold.length === 1) setTimeout(() => this.tellTaken(), TELLS_AFTER_MS);
  }

  private tellTaken(): void {
    const relPaths = this.untold.splice(0);
    if (relPaths.length === 0 || this.projectPath === null) return;
    this.taken = { turn: this.taken.turn + 1, relPaths };
    this.options.onTaken?.(this.projectPath, relPaths);
    this.emit();
  }

  private runNeeds(folder: string, uid: string, signal?: AbortSignal): SyncRunNeeds {
    const { fs, deviceId, foreignFilesOf } = this.options;
    const onTaken = (relPath: string) => this.take(folder, relPath);
    const cloud = this.account.portFor(uid, signal);
    return { fs, folder, foreign: foreignFilesOf(folder), cloud, uid, deviceId, now: this.now, onTaken };
  }

  private inOrder<T>(task: () => Promise<T>): Promise<T> {
    const run = this.lastTask.then(task, task);
    this.lastTask = run;
    return run;
  }

  private emit(): CloudStatus {
    const { account, isOfOtherAccount, summary: sync, taken } = this;
    const projectSyncEnabled = account.isEnabled(this.projectPath);
    const status = { ...account.status, projectSyncEnabled, isOfOtherAccount, sync, taken };
    this.options.onStatusChange?.(status);
    return status;
  }
}

function signInFirst(purpose: string): string {
  return `Iniciá sesión en tu cuenta Tindra ${purpose}.`;
}

function isIncomplete({ result, isUnfinished }: SyncRun): boolean {
  return isUnfinished || result.blocked.length > 0;
}

function summaryOf(result: SyncResult, conflictCount: number): Partial<SyncSummary> {
  const isFull = result.blocked.some(({ reason }) => reason === "quota-exceeded" || reason === "project-limit-reached");
  const state = conflictCount > 0 ? "conflict" : isFull ? "quota-exceeded" : "idle";
  const message = blockedMessage(result.blocked);
  return { state, lastSyncedAt: result.syncedAt, conflictCount, ...(message !== "" && { message }) };
}

function failureOf(error: unknown): Partial<SyncSummary> {
  if (error instanceof LostConnectionError) {
    return { state: "offline", message: "Sin conexión. Tus cambios siguen guardados en disco." };
  }
  const reason = reasonOf(error);
  const isOfSystem = error instanceof Error && error.message !== reason;
  const failure = "No se pudo sincronizar con la nube";
  return { state: "error", message: isOfSystem ? `${failure}: ${reason}.` : reason || `${failure}.` };
}

/** Several runs in a row are one sync to the author. */
function joined(before: SyncResult | null, { result }: SyncRun): SyncResult {
  if (!before) return result;
  const both = (field: "pushedRecords" | "pulledRecords" | "pushedAssets" | "pulledAssets") => [
    ...new Set([...before[field], ...result[field]]),
  ];
  return {
    ...result,
    pushedRecords: both("pushedRecords"),
    pulledRecords: both("pulledRecords"),
    pushedAssets: both("pushedAssets"),
    pulledAssets: both("pulledAssets"),
    mergedManifest: before.mergedManifest || result.mergedManifest,
  };
}

/** One spelling for each folder; letter case stays, for it matters on many disks. */
function normPath(path: string): string {
  return withSlashes(path).replace(/\/+$/, "");
}
