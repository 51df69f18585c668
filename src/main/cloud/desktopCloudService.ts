import {
  type ChapterAccess,
  type CloudProjectSummary,
  type CloudQuota,
  type CloudStatus,
  type CloudSyncPort,
  type FileSystemPort,
  type ForeignFiles,
  type MiradelaPublishInput,
  type MiradelaWorkState,
  type SyncAssetRef,
  type SyncConflict,
  type SyncConflictChoice,
  type SyncResult,
  type SyncSummary,
  withSlashes,
} from "@marlevo/core";
import type { SecretStore } from "../shell/shell";
import { type HttpFunction, LostConnectionError } from "./cloudHttp";
import type { CloudService } from "./cloudService";
import { type CloudSettings, type CloudSettingsFile, SIGNED_OUT } from "./cloudSettings";
import { type CloudSession, FirebaseAuthRestClient } from "./firebaseAuthRestClient";
import type { FirebaseConfig } from "./firebaseConfig";
import { FirebaseRestCloudSyncPort } from "./firebaseRestCloudSyncPort";
import { DesktopMiradelaRestClient } from "./miradelaRestClient";
import { resolveSyncConflict } from "./resolveSyncConflict";
import { runProjectSync, type SyncProgress, type SyncRun, type SyncRunNeeds } from "./runProjectSync";
import { describeText } from "./scanLocalProject";
import { createSyncFiles } from "./syncFiles";
import { blockedMessage, progressMessage } from "./syncMessages";

export interface DesktopCloudOptions {
  /** null on a computer that knows no cloud: the status says so, and no request is made. */
  readonly config: FirebaseConfig | null;
  readonly settings: CloudSettingsFile;
  readonly deviceId: string;
  readonly fs: FileSystemPort;
  readonly secrets: SecretStore;
  /** The way into a project's folder, through its store when it is open. */
  readonly foreignFilesOf: (folder: string) => ForeignFiles;
  readonly onStatusChange?: (status: CloudStatus) => void;
  /** Files of the open project were written from elsewhere. */
  readonly onTaken?: (folder: string, relPaths: readonly string[]) => void;
  readonly http?: HttpFunction;
  readonly now?: () => Date;
  readonly pushDebounceMs?: number;
}

/** A pause this long usually ends a paragraph; each save before it puts the sync off again. */
const PUSH_DEBOUNCE_MS = 8000;
const PROGRESS_INTERVAL_MS = 200;
const TELLS_AFTER_MS = 50;
/** Two devices at work on one book could otherwise keep each other busy for ever. */
const MAX_RUNS_IN_A_ROW = 3;

const NOTHING_SYNCED: SyncSummary = { state: "disabled", lastSyncedAt: null, pendingCount: 0, conflictCount: 0 };
const NO_QUOTA: CloudQuota = { usedBytes: 0, syncedProjectCount: 0 };

/** The author's account and the sync of the open project. Runs, settled conflicts and downloads take their turns. */
export class DesktopCloudService implements CloudService {
  private readonly now: () => Date;
  private readonly auth: FirebaseAuthRestClient | null;
  private stored: CloudSettings;
  private session: CloudSession | null = null;
  private renewal: Promise<CloudSession> | null = null;
  private projectPath: string | null = null;
  private isOfOtherAccount = false;
  private summary = NOTHING_SYNCED;
  private taken: CloudStatus["taken"] = { turn: 0, relPaths: [] };
  private readonly untold: string[] = [];
  private readonly knownAssets = new Map<string, SyncAssetRef>();
  private timer: ReturnType<typeof setTimeout> | undefined;
  private lastTask: Promise<unknown> = Promise.resolve();
  private flight: Promise<SyncResult | null> | null = null;
  private stopFlight = new AbortController();
  private isRunning = false;
  private needsAnotherRun = false;

  constructor(private readonly options: DesktopCloudOptions) {
    const { config, http, now = () => new Date(), settings } = options;
    this.now = now;
    this.auth = config && new FirebaseAuthRestClient(config, http, now);
    this.stored = settings.stored;
  }

  // The account

  async status(): Promise<CloudStatus> {
    if (this.isSignedIn) await this.readQuota().catch(() => {}); // the last one known stays
    await this.lookAtProject();
    const { state } = this.summary;
    if (this.summary.conflictCount > 0) this.summary = { ...this.summary, state: "conflict" };
    else if (!this.isEnabled(this.projectPath)) this.summary = NOTHING_SYNCED;
    else if (state === "disabled" || state === "conflict") this.summary = { ...this.summary, state: "idle" };
    return this.emit();
  }

  async signInEmail(email: string, password: string): Promise<CloudStatus> {
    await this.requireSecrets();
    const session = await this.requireAuth().signInWithEmail(email, password);
    await this.stopSync();
    await this.enter(session);
    await this.readQuota().catch(() => {});
    return this.followAccount();
  }

  async signUpEmail(email: string, password: string, displayName?: string): Promise<CloudStatus> {
    await this.requireSecrets();
    await this.enter(await this.requireAuth().signUpWithEmail(email, password, displayName));
    return this.followAccount();
  }

  async signOut(): Promise<CloudStatus> {
    await this.stopSync();
    this.session = null;
    this.renewal = null;
    await this.store(SIGNED_OUT);
    this.summary = NOTHING_SYNCED;
    return this.emit();
  }

  async sendPasswordReset(email: string): Promise<void> {
    await this.requireAuth().sendPasswordReset(email);
  }

  async resendVerification(): Promise<void> {
    await this.requireAuth().sendVerificationEmail(await this.ensureValidIdToken());
  }

  /** Also while the id token is still good: this is how a confirmed address gets here. */
  async refreshAccount(): Promise<CloudStatus> {
    const token = await this.readRefreshToken();
    if (token !== null) await this.enter(await this.requireAuth().refresh(token));
    return this.status();
  }

  // The open project

  async setActiveProject(path: string | null): Promise<void> {
    const folder = path === null ? null : normPath(path);
    if (folder !== this.projectPath) await this.stopSync();
    this.projectPath = folder;
    await this.followAccount();
  }

  notifyLocalWrite(): void {
    if (!this.isEnabled(this.projectPath)) return;
    this.summary = { ...this.summary, pendingCount: this.summary.pendingCount + 1 };
    this.needsAnotherRun = true;
    this.emit();
    this.syncLater();
  }

  async setProjectSyncEnabled(enabled: boolean): Promise<CloudStatus> {
    const path = this.projectPath;
    if (path === null) throw new Error("Abrí un proyecto para configurar su sincronización en la nube.");
    const { uid } = this.stored;
    if (enabled && uid === null) throw new Error("Iniciá sesión en tu cuenta Tindra antes de activar la nube.");
    const others = this.stored.enabledProjects.filter((each) => each !== path);
    const { [path]: _, ...enabledFor } = this.stored.enabledFor;
    if (enabled && uid !== null) {
      await this.store({ enabledProjects: [...others, path], enabledFor: { ...enabledFor, [path]: uid } });
      await this.syncNow();
    } else {
      await this.store({ enabledProjects: others, enabledFor });
      this.summary = NOTHING_SYNCED;
    }
    return this.emit();
  }

  /** During a run it answers with that run, which goes on until the saves of this moment are in the cloud too. */
  async syncNow(): Promise<SyncResult | null> {
    const { projectPath, stored } = this;
    if (this.flight) return this.flight;
    if (!this.isSignedIn || projectPath === null || stored.uid === null || !this.isEnabled(projectPath)) return null;
    this.stopFlight = new AbortController();
    const { signal } = this.stopFlight;
    const uid = stored.uid;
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

  /** Completes when no run writes into the project any more. One that only waits for its turn will find that it is over. */
  private async stopSync(): Promise<void> {
    clearTimeout(this.timer);
    this.stopFlight.abort();
    if (this.isRunning) await this.flight;
    this.flight = null;
  }

  async listCloudProjects(): Promise<readonly CloudProjectSummary[]> {
    return this.stored.uid === null ? [] : this.portFor(this.stored.uid).listProjects();
  }

  /** Into a folder that holds nothing yet. What did not arrive whole is taken away again: it would pass for the book. */
  async pullCloudProjectToFolder(projectId: string, givenFolder: string): Promise<SyncResult> {
    const { uid } = this.stored;
    if (uid === null) throw new Error("Iniciá sesión en tu cuenta Tindra para descargar proyectos de la nube.");
    const folder = normPath(givenFolder);
    const { fs } = this.options;
    return this.inOrder(async () => {
      if (await fs.exists(folder)) throw new Error(`Ya existe «${folder}».`);
      await fs.ensureDir(folder);
      try {
        const needs = { ...this.runNeeds(folder, uid), projectId };
        let run = await runProjectSync(needs);
        for (let runs = 1; run.isUnfinished && runs < MAX_RUNS_IN_A_ROW; runs++) run = await runProjectSync(needs);
        const { blocked } = run.result;
        const isWhole = !run.isUnfinished && !blocked.some(({ relPath }) => relPath.endsWith(".json"));
        if (!isWhole || !(await fs.exists(`${folder}/project.json`))) {
          throw new Error("El proyecto no llegó entero de la nube. Volvé a intentar.");
        }
        const { enabledProjects, enabledFor } = this.stored;
        await this.store({
          enabledProjects: [...enabledProjects.filter((each) => each !== folder), folder],
          enabledFor: { ...enabledFor, [folder]: uid },
        });
        return run.result;
      } catch (error) {
        await fs.remove(folder).catch(() => {}); // what failed first is what the author needs to know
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
        const text = await files.readText(conflict.relPath).catch(() => null);
        if (text === null || text === conflict.localPayload) return conflict;
        const { rev, updatedAt, sha256 } = describeText(conflict.relPath, text);
        const localPayload = text;
        return { ...conflict, localPayload, localRev: rev, localUpdatedAt: updatedAt, localSha256: sha256 };
      }),
    );
  }

  async resolveConflict(conflictId: string, choice: SyncConflictChoice) {
    const folder = this.projectPath;
    const { uid } = this.stored;
    if (uid === null || folder === null) throw new Error("No hay sesión de nube ni proyecto abierto.");
    const resolved = await this.inOrder(async () => {
      const files = createSyncFiles(this.options.fs, folder);
      const conflict = (await files.listConflicts()).find(({ id }) => id === conflictId);
      if (!conflict) throw new Error("El conflicto ya fue resuelto o no existe.");
      const copy = await resolveSyncConflict(this.runNeeds(folder, uid), conflict, choice);
      return { resolvedPath: conflict.relPath, ...copy };
    });
    await this.status();
    this.needsAnotherRun = true;
    void this.syncNow(); // brings the choice to the other devices
    return resolved;
  }

  // The reading showcase

  async miradelaLoadState(workId: string): Promise<MiradelaWorkState | null> {
    return this.isSignedIn ? this.showcase("").loadState(workId) : null;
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

  private showcase(purpose: string): DesktopMiradelaRestClient {
    if (this.stored.uid === null) throw new Error(`Iniciá sesión en tu cuenta Tindra ${purpose}.`);
    const getAuth = async () => {
      const idToken = await this.ensureValidIdToken();
      const { uid, email, displayName, emailVerified } = this.stored;
      return { uid: uid ?? "", email: email ?? "", displayName: displayName ?? "", emailVerified, idToken };
    };
    return new DesktopMiradelaRestClient(getAuth, this.requireConfig(), this.options.http, this.now);
  }

  // Syncing

  /** Runs again while something has changed under its hands, here or in the cloud. */
  private async runUntilCalm(folder: string, uid: string, signal: AbortSignal): Promise<SyncResult | null> {
    /** Whatever happened since, a run tells only about its own situation. */
    const isCurrent = () => !signal.aborted && this.projectPath === folder && this.stored.uid === uid;
    const show = (change: Partial<SyncSummary>) => {
      if (!isCurrent() || !this.isEnabled(folder)) return;
      const { message: _, ...summary } = this.summary;
      this.summary = { ...summary, ...change };
      this.emit();
    };

    if (!this.stored.emailVerified) {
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
        await this.readQuota().catch(() => {});
        const conflictCount = (await createSyncFiles(this.options.fs, folder).listConflicts()).length;
        this.isOfOtherAccount &&= !isCurrent();
        show({ ...summaryOf(run.result, conflictCount), pendingCount: this.summary.pendingCount - pendingBefore });
        if (!run.isUnfinished && !this.needsAnotherRun) break;
        if (runs === MAX_RUNS_IN_A_ROW && isCurrent()) this.syncLater();
      }
    } catch (error) {
      if (error instanceof LostConnectionError) {
        show({ state: "offline", message: "Sin conexión. Tus cambios siguen guardados en disco." });
      } else {
        const reason = error instanceof Error ? error.message : "";
        show({ state: "error", message: reason || "No se pudo sincronizar con la nube." });
      }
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

  /** The window and the search read the file again, soon: until then the author would write on in the text of before. */
  private take(folder: string, relPath: string): void {
    if (folder !== this.projectPath) return;
    this.untold.push(relPath);
    if (this.untold.length > 1) return;
    setTimeout(() => {
      const relPaths = this.untold.splice(0);
      if (folder !== this.projectPath) return;
      this.taken = { turn: this.taken.turn + 1, relPaths };
      this.options.onTaken?.(folder, relPaths);
      this.emit();
    }, TELLS_AFTER_MS);
  }

  /** What the open project shows under the account of this moment. Its first sync starts by itself. */
  private async followAccount(): Promise<CloudStatus> {
    await this.lookAtProject();
    const isEnabled = this.isEnabled(this.projectPath);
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
    this.isOfOtherAccount = lastUid !== null && this.stored.uid !== null && lastUid !== this.stored.uid;
  }

  private runNeeds(folder: string, uid: string, signal?: AbortSignal): SyncRunNeeds {
    const { fs, deviceId, foreignFilesOf } = this.options;
    const onTaken = (relPath: string) => this.take(folder, relPath);
    const cloud = this.portFor(uid, signal);
    return { fs, folder, foreign: foreignFilesOf(folder), cloud, uid, deviceId, now: this.now, onTaken };
  }

  private inOrder<T>(task: () => Promise<T>): Promise<T> {
    const run = this.lastTask.then(task, task);
    this.lastTask = run;
    return run;
  }

  // Tokens and settings

  private get isSignedIn(): boolean {
    return this.stored.uid !== null && this.stored.refreshTokenEnc !== "" && this.options.config !== null;
  }

  private isEnabled(path: string | null): boolean {
    const { uid, enabledProjects, enabledFor } = this.stored;
    return path !== null && uid !== null && enabledProjects.includes(path) && enabledFor[path] === uid;
  }

  private portFor(uid: string, signal?: AbortSignal): CloudSyncPort {
    const { http = fetch } = this.options;
    const stoppable: HttpFunction = (url, options) => {
      const signals = [options?.signal, signal].filter((each) => each != null);
      return http(url, { ...options, signal: AbortSignal.any(signals) });
    };
    const getIdToken = () => this.ensureValidIdToken();
    return new FirebaseRestCloudSyncPort(uid, getIdToken, this.requireConfig(), stoppable, this.knownAssets);
  }

  /** Requests that find it ended at the same moment renew it once. */
  private async ensureValidIdToken(): Promise<string> {
    if (this.session && this.session.expiresAtMs > this.now().getTime()) return this.session.idToken;
    this.renewal ??= this.renewSession().finally(() => {
      this.renewal = null;
    });
    return (await this.renewal).idToken;
  }

  private async renewSession(): Promise<CloudSession> {
    const token = await this.readRefreshToken();
    if (token === null) throw new Error("Iniciá sesión en tu cuenta Tindra para sincronizar con la nube.");
    const { uid, email, displayName, emailVerified } = this.stored;
    const known = email === null ? undefined : { email, displayName, emailVerified };
    const session = await this.requireAuth().refresh(token, known);
    if (this.stored.uid !== uid) throw new Error("La cuenta cambió mientras tanto.");
    await this.enter(session);
    return session;
  }

  /** The token is encrypted before anything changes: a keyring that refuses leaves the account of before as it was. */
  private async enter(session: CloudSession): Promise<void> {
    const refreshTokenEnc = await this.options.secrets.encrypt(session.refreshToken);
    const { uid, email, displayName, emailVerified } = session;
    const cachedQuota = uid === this.stored.uid ? this.stored.cachedQuota : null;
    await this.store({ uid, email, displayName, emailVerified, refreshTokenEnc, cachedQuota });
    this.session = session;
  }

  private async readRefreshToken(): Promise<string | null> {
    if (this.session) return this.session.refreshToken;
    const { refreshTokenEnc } = this.stored;
    if (refreshTokenEnc === "") return null;
    return this.options.secrets.decrypt(refreshTokenEnc).catch(() => null);
  }

  private async readQuota(): Promise<void> {
    const { uid } = this.stored;
    if (uid === null) return;
    const cachedQuota = await this.portFor(uid).getQuota();
    if (this.stored.uid === uid) await this.store({ cachedQuota });
  }

  private async store(change: Partial<CloudSettings>): Promise<void> {
    this.stored = { ...this.stored, ...change };
    await this.options.settings.write(this.stored);
  }

  private requireConfig(): FirebaseConfig {
    if (this.options.config) return this.options.config;
    throw new Error("Este equipo no tiene configurado el servicio de la nube.");
  }

  private requireAuth(): FirebaseAuthRestClient {
    this.requireConfig();
    return this.auth as FirebaseAuthRestClient;
  }

  private async requireSecrets(): Promise<void> {
    this.requireConfig();
    if (await this.options.secrets.available()) return;
    throw new Error("El cifrado del sistema operativo (llavero del escritorio) no está disponible.");
  }

  private emit(): CloudStatus {
    const { uid, email, displayName, emailVerified, cachedQuota } = this.stored;
    const account = this.isSignedIn
      ? { uid, email, displayName, emailVerified, quota: cachedQuota ?? NO_QUOTA }
      : { uid: null, email: null, displayName: null, emailVerified: false, quota: null };
    const status: CloudStatus = {
      isConfigured: this.options.config !== null,
      signedIn: this.isSignedIn,
      ...account,
      projectSyncEnabled: this.isEnabled(this.projectPath),
      isOfOtherAccount: this.isOfOtherAccount && this.isSignedIn,
      sync: this.summary,
      taken: this.taken,
    };
    this.options.onStatusChange?.(status);
    return status;
  }
}

function summaryOf(result: SyncResult, conflictCount: number): Partial<SyncSummary> {
  const isFull = result.blocked.some(({ reason }) => reason === "quota-exceeded" || reason === "project-limit-reached");
  const state = conflictCount > 0 ? "conflict" : isFull ? "quota-exceeded" : "idle";
  const message = blockedMessage(result.blocked);
  return { state, lastSyncedAt: result.syncedAt, conflictCount, ...(message !== "" && { message }) };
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
