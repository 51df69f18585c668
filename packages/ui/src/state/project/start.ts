import type { ProjectController } from "../projectController";
import type { createContextMenu } from "./contextMenu";
import type { ControllerDeps } from "./controllerDeps";
import { slowDisk } from "./failure";
import type { createOpening } from "./opening";
import type { RecentProjects } from "./recentProjects";
import type { SceneLocks } from "./sceneLocks";
import { tellLastCopy } from "./tellLastCopy";

interface StartDeps extends ControllerDeps {
  readonly recents: RecentProjects;
  readonly opening: ReturnType<typeof createOpening>;
  readonly menu: ReturnType<typeof createContextMenu>;
  readonly locks: SceneLocks;
  readonly settle: () => Promise<boolean>;
}

/** A list that comes back empty at start-up may be a file that another program holds for a moment. */
const LIST_AGAIN_AFTER_MS = [700, 1800];

export function createStart(deps: StartDeps): Pick<ProjectController, "init"> {
  const { host, get, fail, recents, opening, menu, locks, settle } = deps;
  let writeOn = () => {};

  /** What is typed from now on would be lost with the window, so the text is locked until it stays after all. */
  async function saveBeforeClosing(): Promise<"saved" | "unsaved"> {
    const { notice } = get();
    const unlock = locks.lockAll();
    let isStaying = false;
    let endCopy = () => {};
    writeOn = () => {
      isStaying = true;
      endCopy();
      unlock();
      if (get().notice === notice) fail("notice.saveFailed", slowDisk()); // a save that takes too long has told nobody yet
    };
    if (!(await settle())) {
      unlock(); // whoever reads that the text is still here may write on before the window has said so too
      return "unsaved";
    }
    if (!isStaying) endCopy = tellLastCopy(deps);
    return "saved";
  }

  async function openLast(): Promise<void> {
    for (const ms of LIST_AGAIN_AFTER_MS) {
      if (get().recents.length > 0 || get().screen !== "home") break;
      await new Promise((resolve) => setTimeout(resolve, ms));
      await recents.refresh();
    }
    void opening.openLast();
  }

  return {
    async init({ autoOpenLast = false } = {}) {
      const removals = [
        host.onBeforeClose(saveBeforeClosing),
        host.onStaysOpen(() => writeOn()),
        host.setContextMenuProvider(menu.provide),
        host.onRestored?.(opening.hearRestored),
      ];
      await recents.refresh();
      if (autoOpenLast) await openLast();
      return () => {
        for (const remove of removals) remove?.();
      };
    },
  };
}
