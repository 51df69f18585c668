import {
  type CloudProjectSummary,
  type CloudStatus,
  type FileSystemPort,
  type ForeignFiles,
  type SyncConflict,
  type SyncConflictChoice,
  type SyncResult,
  UnknownBookError,
} from "@marlevo/core";
import type { BookFolders } from "./bookFolders";
import { type CloudAccount, type CloudAccountOptions, signInFirst } from "./cloudAccount";
import { normPath } from "./normPath";
import { resolveSyncConflict } from "./resolveSyncConflict";
import { runProjectSync, type SyncProgress, type SyncRun, type SyncRunNeeds } from "./runProjectSync";
import { describeText, type ReadRecords } from "./scanLocalProject";
import { createSyncFiles } from "./syncFiles";
import { failureOf, NOTHING_SYNCED, progressMessage, type SyncFacts, summaryOf, troubleIn } from "./syncSummary";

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
  readonly lookMs?: number;
}

export interface CloudNeeds extends DesktopCloudOptions {
  readonly account: CloudAccount;
  readonly folders: BookFolders;
  readonly inOrder: <T>(task: () => Promise<T>) => Promise<T>;
}

/** A pause this long usually ends a paragraph; each save before it puts the sync off again. */
const PUSH_DEBOUNCE_MS = 8000;
const RETRY_MS = 60_000;
/** For an application left open, in which nobody does anything that would start a sync. */
const LOOK_MS = 180_000;
/** The clock goes on while a computer sleeps, and timers do not. */
const TICK_MS = 5000;
const PROGRESS_INTERVAL_MS = 200;
const TELLS_AFTER_MS = 50;
/** Two devices at work on one book could otherwise keep each other busy for ever. */
const MAX_RUNS_IN_A_ROW = 3;

/** The sync of the open project with the author's account, which it follows. */
export class DesktopCloudService {
  private readonly now: () => Date;
  private readonly account: CloudAccount;
  private projectPath: string | null = null;
  private isOfOtherAccount = false;
  private isOfOtherFolder = false;
  private facts = NOTHING_SYNCED;
  private readonly untold: string[] = [];
  private timer: ReturnType<typeof setTimeout> | undefined;
  private ticks: ReturnType<typeof setInterval> | undefined;
  private lookedAt = 0;
  /** The cloud's summary of the open book after the last run. */
  private lastSummary: CloudProjectSummary | undefined;
  private read: ReadRecords = new Map();
  private flight: Promise<SyncResult | null> | null = null;
  private stopFlight = new AbortController();
  private isRunning = false;
  private needsAnotherRun = false;

  constructor(private readonly needs: CloudNeeds) {
    this.now = needs.now ?? (() => new Date());
    this.account = needs.account;
  }

  // The account

  async status(): Promise<CloudStatus> {
    this.emit(); // who is signed in is known here; the cloud may take its time
    await this.account.readQuota();
    await this.lookAtProject();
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
    return this.emit();
  }

  sendPasswordReset = (email: string) => this.account.sendPasswordReset(email);
  resendVerification = () => this.account.resendVerification();

  async refreshAccount(): Promise<CloudStatus> {
    await this.account.refresh();
    return this.status();
  }

  // The open project

  /** null when no project is open. */
  async setActiveProject(path: string | null): Promise<void> {
    const folder = path === null ? null : normPath(path);
    if (folder !== this.projectPath) {
      await this.stopSync();
      this.untold.length = 0;
      this.read = new Map();
    }
    this.projectPath = folder;
    clearInterval(this.ticks);
    const lookMs = this.needs.lookMs ?? LOOK_MS;
    const tick = () => this.now().getTime() - this.lookedAt >= lookMs && void this.lookForNews();
    if (folder !== null) this.ticks = setInterval(tick, Math.min(lookMs, TICK_MS)).unref();
    // What can't be written down is known until the application closes.
    if (folder !== null) await this.needs.folders.meet(folder).catch((error) => console.error(error));
    await this.followAccount();
  }

  /** A project's file was saved; a sync follows once the author rests. */
  notifyLocalWrite(): void {
    if (!this.account.isEnabled(this.projectPath)) return;
    this.needsAnotherRun = true;
    this.learn({ pendingCount: this.facts.pendingCount + 1 });
    this.syncLater();
  }

  /**
   * Once it is switched off, nothing more leaves this computer. A reader's copy that became one with the author's book would
   * rule its outline and receive all of its texts, so only the author says that a folder holds the same book.
   */
  async setProjectSyncEnabled(enabled: boolean, isSameBook = false): Promise<CloudStatus> {
    const { projectPath, account } = this;
    if (projectPath === null) throw new Error("Abrí un proyecto para configurar su sincronización en la nube.");
    if (enabled && account.uid === null) throw new Error(signInFirst("antes de activar la nube"));
    if (enabled && !isSameBook && (await this.isUnknownBook(projectPath))) throw new UnknownBookError();
    if (!enabled) await this.stopSync();
    await this.needs.folders.setEnabled(projectPath, enabled);
    this.isOfOtherFolder = false;
    if (enabled) await this.syncNow();
    return this.emit();
  }

  /**
   * During a run it answers with that run, which goes on until the saves of this moment are in the cloud too.
   * null when no sync ran, or it failed; the status tells why.
   */
  async syncNow(): Promise<SyncResult | null> {
    const { projectPath, account } = this;
    const { uid } = account;
    if (this.flight) return this.flight;
    if (uid === null || !account.isEnabled(projectPath)) return null;
    this.stopFlight = new AbortController();
    const { signal } = this.stopFlight;
    const flight = this.needs
      .inOrder(async () => {
        this.isRunning = true;
        return this.runUntilCalm(projectPath, uid, signal);
      })
      .finally(() => {
        this.isRunning = false;
        if (this.flight === flight) this.flight = null;
      });
    this.flight = flight;
    return flight;
  }

  /**
   * Syncs when another device has sent something, which one small request tells. While the author writes, the next pause
   * brings a sync anyway.
   */
  async lookForNews(): Promise<void> {
    const { projectPath, account, lastSummary } = this;
    const { uid } = account;
    const isCalm = () => !this.flight && this.facts.pendingCount === 0 && this.projectPath === projectPath;
    if (uid === null || !account.isEnabled(projectPath) || !lastSummary || !isCalm()) return;
    this.lookedAt = this.now().getTime();
    try {
      const summary = await account.portFor(uid).getProject(lastSummary.projectId);
      const isNews = summary?.updatedAt !== lastSummary.updatedAt || summary.lastDeviceId !== lastSummary.lastDeviceId;
      if (isCalm() && (isNews || this.facts.trouble?.isPassing)) await this.syncNow();
    } catch {
      this.lookedAt = 0; // a computer that wakes up has no line yet: the next tick asks again
    }
  }

  /** With the text that stands in the project now, for the author may have written on since. */
  async listConflicts(): Promise<readonly SyncConflict[]> {
    if (this.projectPath === null) return [];
    const files = createSyncFiles(this.needs.fs, this.projectPath);
    return Promise.all(
      (await files.listConflicts()).map(async (conflict) => {
        const localPayload = await files.readText(conflict.relPath).catch(() => null);
        if (localPayload === null || localPayload === conflict.localPayload) return conflict;
        const { rev, updatedAt, sha256 } = describeText(conflict.relPath, localPayload);
        return { ...conflict, localPayload, localRev: rev, localUpdatedAt: updatedAt, localSha256: sha256 };
      }),
    );
  }

  async resolveConflict(
    conflictId: string,
    choice: SyncConflictChoice,
  ): Promise<{ readonly resolvedPath: string; readonly createdCopyNodeId?: string }> {
    const { projectPath } = this;
    const { uid } = this.account;
    if (uid === null || projectPath === null) throw new Error("No hay sesión de nube ni proyecto abierto.");
    const resolved = await this.needs.inOrder(async () => {
      const files = createSyncFiles(this.needs.fs, projectPath);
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

  // Syncing

  /** The cloud has a book with this id, and this folder may be another one. */
  private async isUnknownBook(folder: string): Promise<boolean> {
    const { account, needs } = this;
    if (account.uid === null || (await needs.folders.isKnown(folder))) return false;
    const projectId = await createSyncFiles(needs.fs, folder).projectId();
    return projectId !== null && (await account.portFor(account.uid).getProject(projectId)) !== null;
  }

  /** Runs again while something has changed under its hands, here or in the cloud. */
  private async runUntilCalm(folder: string, uid: string, signal: AbortSignal): Promise<SyncResult | null> {
    const { account } = this;
    /** Whatever happened since, a run tells only about its own situation. */
    const isCurrent = () => !signal.aborted && this.projectPath === folder && account.uid === uid;
    const learn = (news: Partial<SyncFacts>) => isCurrent() && this.learn(news);

    let result: SyncResult | null = null;
    try {
      if (!account.emailVerified) throw new Error("Verificá tu correo electrónico antes de sincronizar con la nube.");
      for (let runs = 1; runs <= MAX_RUNS_IN_A_ROW && isCurrent(); runs++) {
        this.needsAnotherRun = false;
        const pendingBefore = this.facts.pendingCount;
        const onProgress = this.progressTeller((progress) => learn({ progress }));
        const run = await runProjectSync({ ...this.runNeeds(folder, uid, signal), onProgress, signal });
        result = joined(result, run);
        if (isCurrent()) this.lastSummary = run.summary;
        this.lookedAt = this.now().getTime();
        await account.readQuota();
        await this.lookAtProject();
        const pendingCount = this.facts.pendingCount - pendingBefore;
        learn({ pendingCount, progress: undefined, trouble: troubleIn(run) });
        if (!run.isUnfinished && !this.needsAnotherRun) break;
        if (runs === MAX_RUNS_IN_A_ROW && isCurrent()) this.syncLater();
      }
    } catch (error) {
      learn({ progress: undefined, trouble: failureOf(error) });
      if (isCurrent() && account.emailVerified) this.retryLater();
      return null;
    }
    return result;
  }

  private progressTeller(tell: (message: string) => void) {
    let toldAt = Number.NEGATIVE_INFINITY;
    return (progress: SyncProgress) => {
      const isStep = progress.phase === "sync" && progress.completed !== progress.total;
      const time = this.now().getTime();
      if (isStep && time - toldAt < PROGRESS_INTERVAL_MS) return;
      toldAt = time;
      tell(progressMessage(progress));
    };
  }

  private syncLater(): void {
    clearTimeout(this.timer);
    const delayMs = this.needs.pushDebounceMs ?? PUSH_DEBOUNCE_MS;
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
    }, this.needs.retryMs ?? RETRY_MS).unref();
    this.timer = timer;
  }

  /** Completes when no run writes into the project any more. One that only waits for its turn will find that it is over. */
  private async stopSync(): Promise<void> {
    clearTimeout(this.timer);
    this.timer = undefined;
    this.stopFlight.abort();
    if (this.isRunning) await this.flight;
    this.flight = null;
    this.facts = NOTHING_SYNCED;
    this.isOfOtherFolder = false;
    this.lastSummary = undefined;
  }

  /** What the open project shows under the account of this moment. Its first sync starts by itself. */
  private async followAccount(): Promise<CloudStatus> {
    await this.lookAtProject();
    const status = this.emit();
    void this.syncNow();
    return status;
  }

  private async lookAtProject(): Promise<void> {
    const folder = this.projectPath;
    if (folder === null) return;
    const files = createSyncFiles(this.needs.fs, folder);
    const [conflicts, last, isOfOtherFolder] = await Promise.all([
      files.listConflicts().catch(() => []),
      files.lastSync(),
      this.needs.folders.isUnclear(folder),
    ]);
    if (folder !== this.projectPath) return;
    this.isOfOtherFolder = isOfOtherFolder;
    this.isOfOtherAccount = last.uid !== null && this.account.uid !== null && last.uid !== this.account.uid;
    const lastSyncedAt = this.isOfOtherAccount ? null : last.syncedAt;
    this.facts = { ...this.facts, conflictCount: conflicts.length, lastSyncedAt };
  }

  /** The window and the search read the file again, soon: until then the author would write on in the text of before. */
  private take(folder: string, relPath: string): void {
    if (folder !== this.projectPath) return;
    this.untold.push(relPath);
    if (this.untold.length === 1) setTimeout(() => this.tellTaken(), TELLS_AFTER_MS);
  }

  private tellTaken(): void {
    const relPaths = this.untold.splice(0);
    if (relPaths.length > 0 && this.projectPath !== null) this.needs.onTaken?.(this.projectPath, relPaths);
  }

  private runNeeds(folder: string, uid: string, signal?: AbortSignal): SyncRunNeeds {
    const { fs, deviceId, foreignFilesOf } = this.needs;
    const onTaken = (relPath: string) => this.take(folder, relPath);
    const cloud = this.account.portFor(uid, signal);
    return {
      fs,
      folder,
      foreign: foreignFilesOf(folder),
      cloud,
      uid,
      deviceId,
      now: this.now,
      onTaken,
      read: this.read,
    };
  }

  private learn(news: Partial<SyncFacts>): void {
    this.facts = { ...this.facts, ...news };
    this.emit();
  }

  private emit(): CloudStatus {
    const { account, isOfOtherAccount, isOfOtherFolder, facts } = this;
    const projectSyncEnabled = account.isEnabled(this.projectPath);
    const sync = summaryOf(facts, projectSyncEnabled);
    const status = { ...account.status, projectSyncEnabled, isOfOtherAccount, isOfOtherFolder, sync };
    this.needs.onStatusChange?.(status);
    return status;
  }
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
