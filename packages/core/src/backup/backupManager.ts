import { inFileOrder } from "../store/fileQueue";
import { type FileSystemPort, isMissingFile } from "../store/fileSystemPort";
import { withSlashes } from "../store/joinPath";
import { reasonOf } from "../store/reasonOf";
import { toFileText } from "../store/storedJson";
import type { BackupRunStatus, BackupSettings, BackupState } from "./backupState";
import { isInsideFolder } from "./isInsideFolder";
import { runExternalBackup } from "./runExternalBackup";

interface BackupManagerOptions {
  readonly fs: FileSystemPort;
  readonly settingsFile?: string;
  /** How often it looks whether a copy is due; 0 for never. */
  readonly tickMs?: number;
  readonly now?: () => Date;
}

interface OpenProject {
  readonly path: string;
  readonly title: string;
}

/** The file with the settings: each project's latest run stands beside them, under the project's path. */
type BackupData = BackupSettings & { readonly last: Readonly<Record<string, BackupRunStatus>> };

const NO_COPIES: BackupData = { folder: null, intervalMinutes: 30, keep: 10, last: {} };
/** A copy made this short a time ago serves as the closing copy too. */
const JUST_MADE_MS = 60_000;

/** Copies the open project to the author's backup folder, every so often and when it closes. One copy at a time. */
export function createBackupManager({
  fs,
  settingsFile,
  tickMs = 60_000,
  now = () => new Date(),
}: BackupManagerOptions) {
  let data = NO_COPIES;
  let isLoaded = false;
  let isFolderLost = false;
  let project: OpenProject | null = null;
  let running: Promise<BackupRunStatus | null> | null = null;
  let timer: ReturnType<typeof setInterval> | undefined;
  let leaveClosingCopy = () => {};
  const isLeft = new Promise<void>((resolve) => {
    leaveClosingCopy = resolve;
  });

  async function load(): Promise<void> {
    if (isLoaded || !settingsFile) return;
    try {
      const stored = readData(JSON.parse(await fs.readText(settingsFile)));
      if (!isLoaded) data = stored; // else somebody else was faster, and may have changed it since
    } catch (error) {
      // A file that is only held by another program is read next time, or the author's folder would be forgotten.
      if (!isMissingFile(error) && !(error instanceof SyntaxError)) return;
      isFolderLost = error instanceof SyntaxError;
    }
    isLoaded = true;
  }

  async function change(changes: Partial<BackupData>): Promise<void> {
    data = { ...data, ...changes };
    if (settingsFile) await inFileOrder(settingsFile, () => fs.writeTextAtomic(settingsFile, toFileText(data)));
  }

  async function state(): Promise<BackupState> {
    await load();
    const { last, ...settings } = data;
    return { settings, last: (project && last[project.path]) ?? null, running: running !== null, isFolderLost };
  }

  async function setFolder(chosen: string | null): Promise<BackupState> {
    await load();
    const folder = chosen && withSlashes(chosen).replace(/\/+$/, "");
    if (folder && project && isInsideFolder(project.path, folder)) {
      throw new Error("La carpeta de copias no puede estar dentro del proyecto.");
    }
    await change({ folder });
    isFolderLost = false;
    return state();
  }

  async function setOptions(options: Partial<Pick<BackupSettings, "intervalMinutes" | "keep">>): Promise<BackupState> {
    await load();
    await change(withinBounds(options, data));
    return state();
  }

  /** Whoever asks while a copy is being made gets the outcome of that one. null: nothing to copy, or nowhere to copy it. */
  function runNow(): Promise<BackupRunStatus | null> {
    running ??= run().finally(() => {
      running = null;
    });
    return running;
  }

  async function run(): Promise<BackupRunStatus | null> {
    await load();
    const { folder, keep } = data;
    if (!project || !folder) return null;
    const { path: projectPath, title: projectTitle } = project;
    const start = now();
    const at = start.toISOString();
    const status = await runExternalBackup(fs, projectPath, folder, { keep, now: start }).then(
      ({ path, leftBehind }): BackupRunStatus => ({ at, ok: true, path, projectTitle, leftBehind }),
      (error): BackupRunStatus => ({ at, ok: false, error: reasonOf(error), projectTitle }),
    );
    await change({ last: { ...data.last, [projectPath]: status } }).catch(() => {}); // the copy counts all the same
    return status;
  }

  function copyIfDue(): void {
    if (!project || !data.folder || running) return;
    if (!ranWithin(data.intervalMinutes * 60_000)) void runNow();
  }

  /** A time in the future comes from a clock that was wrong, and must not put copies off until then. */
  function ranWithin(ms: number): boolean {
    const last = project && data.last[project.path];
    const age = last ? now().getTime() - Date.parse(last.at) : Number.NaN;
    return age >= 0 && age < ms;
  }

  async function projectOpened(opened: OpenProject): Promise<void> {
    project = opened;
    clearInterval(timer);
    if (tickMs > 0) timer = setInterval(copyIfDue, tickMs);
    await load();
    copyIfDue();
  }

  /** Completes when the closing copy is made, or at once when that is left to itself. */
  async function projectClosing(): Promise<void> {
    clearInterval(timer);
    await load();
    const wasJustCopied = project && data.last[project.path]?.ok && ranWithin(JUST_MADE_MS);
    await Promise.race([wasJustCopied ? running : runNow(), isLeft]);
    project = null;
  }

  return { state, setFolder, setOptions, runNow, projectOpened, projectClosing, leaveClosingCopy };
}

export type BackupManager = ReturnType<typeof createBackupManager>;

function readData(stored: Partial<BackupData> | null): BackupData {
  const { folder, last } = stored ?? {};
  return {
    folder: typeof folder === "string" && folder !== "" ? folder : null,
    ...withinBounds(stored ?? {}, NO_COPIES),
    last: typeof last === "object" && last !== null ? last : {},
  };
}

function withinBounds(
  { intervalMinutes, keep }: Partial<BackupSettings>,
  otherwise: BackupSettings,
): Pick<BackupSettings, "intervalMinutes" | "keep"> {
  return {
    intervalMinutes: clamp(intervalMinutes, 5, 1440, otherwise.intervalMinutes),
    keep: clamp(keep, 1, 200, otherwise.keep),
  };
}

function clamp(value: unknown, min: number, max: number, fallback: number): number {
  return typeof value === "number" && Number.isFinite(value)
    ? Math.min(max, Math.max(min, Math.round(value)))
    : fallback;
}
