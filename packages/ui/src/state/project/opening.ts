import {
  ancestorsOf,
  type DamagedRecords,
  findRoot,
  type LockRecord,
  mendBinder,
  type ProjectSession,
  type RecentProject,
  type RecoveryReport,
  type UnsavedWork,
} from "@marlevo/core";
import { readStored, writeStored } from "../localStore";
import type { ProjectController } from "../projectController";
import { NO_PROJECT } from "../projectState";
import { requestWriteFocus } from "../writeFocus";
import { resumableScene, takeLastPlace } from "../writingPositions";
import type { ControllerDeps } from "./controllerDeps";
import { isNamed } from "./failure";
import { type ManifestSaves, withBinder } from "./manifestSaves";
import type { RecentProjects } from "./recentProjects";
import type { SceneLocks } from "./sceneLocks";
import { tellLastCopy } from "./tellLastCopy";
import { tellRestored, titlesOf } from "./tellRestored";
import type { WordCounts } from "./wordCounts";

type Operations = Pick<
  ProjectController,
  | "createProject"
  | "openDialog"
  | "openRecent"
  | "openAsOwnBook"
  | "confirmTakeOver"
  | "cancelTakeOver"
  | "closeProject"
>;

interface OpeningDeps extends ControllerDeps {
  readonly recents: RecentProjects;
  readonly manifest: ManifestSaves;
  readonly locks: SceneLocks;
  readonly counts: WordCounts;
  readonly settle: () => Promise<boolean>;
  readonly select: ProjectController["select"];
  /** Every subject that keeps something of the open project. */
  readonly resets: readonly (() => void)[];
  readonly takeUps: readonly ((unsaved: UnsavedWork) => void)[];
  readonly loads: readonly (() => Promise<void>)[];
}

/** Opening and closing. A project is left only when everything of it is on the disk. */
export function createOpening(deps: OpeningDeps) {
  const { host, get, set, notify, fail, recents, manifest, locks, counts, settle, select } = deps;
  let openPath: string | null = null;
  let hasOpened = false;
  let damaged = NOTHING_DAMAGED;

  /** Stays where it is while something cannot be saved: the notice says so. */
  async function leaving(task: () => Promise<void>): Promise<void> {
    const unlock = locks.lockAll();
    counts.stop();
    try {
      if (await settle()) await task();
      else void counts.fillMissing();
    } finally {
      unlock();
    }
  }

  async function openWith(task: () => Promise<ProjectSession | null>, path?: string, isSilent = false): Promise<void> {
    hasOpened = true;
    set({ busy: true, notice: null, lockPrompt: null });
    await leaving(async () => {
      const before = openPath;
      try {
        if (path) leave(); // the back end closes one project before it opens another: nothing more can be changed in vain
        const session = await task();
        if (!session) return;
        enter(session);
        await recents.refresh();
      } catch (error) {
        if (before) await goBack(before);
        const owner = isNamed(error, "ProjectLockedError") && "owner" in error ? (error.owner as LockRecord) : null;
        if (path && owner) set({ lockPrompt: { path, owner } });
        else if (!isSilent) fail("notice.openFailed", error);
      }
    });
    set({ busy: false });
  }

  /** After a failure the back end may have no project open, whatever was open before. */
  async function goBack(path: string): Promise<void> {
    try {
      enter(await host.openProject(path));
    } catch {
      leave(); // what failed first is what the author needs to know
    }
  }

  function enter({ path, manifest: opened, recovery, lastPlace, unsaved }: ProjectSession): void {
    const latest = unsaved?.outline ?? opened;
    const binder = mendBinder(latest.binder);
    if (lastPlace) takeLastPlace(opened.id, lastPlace, binder);
    const manuscript = findRoot(binder, "manuscript");
    const scene = resumableScene(opened.id, binder);
    const folders = scene ? ancestorsOf(binder, scene) : [];
    forget();
    openPath = path;
    writeStored(LAST_PROJECT, path);
    set({
      ...NO_PROJECT,
      screen: "project",
      manifest: opened,
      expanded: new Set([manuscript, ...folders].map((folder) => folder.id)),
      notice: null,
    });
    deps.unsaved.takeUp(unsaved);
    manifest.change(() => withBinder(latest, binder));
    if (unsaved) for (const takeUp of deps.takeUps) takeUp(unsaved);
    if (recovery.cannotSave) manifest.tryUntilSaved();
    const isHere = (id: string) => binder.some((node) => node.id === id);
    const report = {
      ...recovery,
      restoredFromBackup: [...recovery.restoredFromBackup, ...damaged.restoredFromBackup.filter(isHere)],
      lostScenes: [...recovery.lostScenes, ...damaged.lostScenes.filter(isHere)],
      lostRecords: [...recovery.lostRecords, ...damaged.lostRecords],
    };
    tellRecovery(report, unsaved !== null);
    damaged = NOTHING_DAMAGED;
    if (scene) requestWriteFocus(5000);
    // The scene comes first: its count may be older than its text, and the words of a new day start from all of them.
    void select(scene?.id ?? null).then(counts.fillMissing);
    for (const load of deps.loads) void load();
  }

  function forget(): void {
    counts.stop();
    for (const reset of deps.resets) reset();
  }

  function leave(): void {
    openPath = null;
    forget();
    set({ ...NO_PROJECT, screen: "home", notice: null });
  }

  function tellRecovery(recovery: RecoveryReport, wasUnsaved: boolean): void {
    const { manifestRestoredFromBackup, foundScenes, promoted, uncleanShutdown } = recovery;
    const damaged = [recovery.restoredFromBackup, recovery.lostScenes, recovery.lostRecords];
    if (manifestRestoredFromBackup || damaged.some((ids) => ids.length > 0)) tellRestored(deps, recovery);
    else if (recovery.hasCopies) notify("warning", "notice.copiesBeside");
    else if (foundScenes.length > 0)
      notify("info", "notice.foundScenes", { scenes: titlesOf(get().manifest, foundScenes) });
    else if (wasUnsaved) notify("info", "notice.unsavedBack");
    else if (promoted.length > 0) notify("info", "notice.recoveredWrites", { count: promoted.length });
    else if (uncleanShutdown) notify("info", "notice.uncleanShutdown");
  }

  /** The back end reads through the scenes as soon as it has a project open, which is before the project shows here. */
  function hearRestored(found: DamagedRecords): void {
    damaged = found;
    if (get().manifest) tellRestored(deps, found);
  }

  const operations: Operations = {
    createProject: (title) => openWith(() => host.createProject(title)),
    openDialog: () => openWith(() => host.openProjectDialog()),
    openRecent: (path) => openWith(() => host.openProject(path), path),
    async openAsOwnBook() {
      const path = openPath;
      if (path) await openWith(() => host.openProject(path, { asOwnBook: true }), path);
    },
    async confirmTakeOver() {
      const { lockPrompt } = get();
      if (lockPrompt) await openWith(() => host.openProject(lockPrompt.path, { takeOverLock: true }), lockPrompt.path);
    },
    cancelTakeOver: () => set({ lockPrompt: null }),
    closeProject: () =>
      leaving(async () => {
        leave(); // before the back end closes, which may take a while: nothing more can be changed in vain
        damaged = NOTHING_DAMAGED; // whatever has been mended since is no news at the next opening
        set({ busy: true });
        const endCopy = tellLastCopy(deps);
        await host.closeProject().catch(() => {}); // all is saved, and a lock left behind does not keep this computer out
        endCopy();
        await recents.refresh();
        set({ busy: false });
      }),
  };

  /** The project that was open last. */
  async function openLast(): Promise<void> {
    const { screen, busy, recents } = get();
    if (screen !== "home" || busy || hasOpened) return; // the author was quicker
    const isLeftShut = ({ archived, openedAt }: RecentProject) => archived || openedAt === "";
    const [latest] = recents
      .filter((project) => !isLeftShut(project))
      .sort((a, b) => (a.openedAt < b.openedAt ? 1 : -1));
    const path = latest?.path ?? readStored(LAST_PROJECT);
    const staysShut = recents.some((project) => project.path === path && isLeftShut(project));
    // A path that only this window remembers may be refused by now, and that is nothing to greet the author with.
    if (path && !staysShut) await openWith(() => host.openProject(path), path, !latest);
  }

  return { operations, openLast, hearRestored };
}

/** The folder of the project opened last is stored under this name. */
export const LAST_PROJECT = "marlevo.lastProject";

const NOTHING_DAMAGED: DamagedRecords = { restoredFromBackup: [], lostScenes: [], lostRecords: [] };
