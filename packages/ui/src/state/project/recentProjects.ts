import type { RecentProject } from "@marlevo/core";
import { listNames } from "../../i18n/listNames";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";

type Operations = Pick<
  ProjectController,
  "duplicateProject" | "setSeries" | "moveInSeries" | "renameSeries" | "archiveProject" | "removeRecent"
>;

/** The list of the home screen. The back end keeps it and answers it whole after each change. */
export function createRecentProjects({ host, get, set, notify, fail }: ControllerDeps) {
  async function refresh(): Promise<void> {
    set({ recents: await host.recentProjects().catch(() => get().recents) });
  }

  async function change(call: Promise<readonly RecentProject[]>): Promise<void> {
    try {
      set({ recents: await call });
    } catch (error) {
      fail("notice.duplicateFailed", error);
    }
  }

  const operations: Operations = {
    async duplicateProject(path) {
      set({ busy: true, notice: null });
      try {
        const { recents, leftBehind } = await host.duplicateProject(path);
        set({ recents });
        const title = recents[0]?.title ?? "";
        if (leftBehind.length === 0) notify("info", "notice.duplicated", { title });
        else notify("warning", "notice.duplicatedWithout", { title, files: listNames(leftBehind) });
      } catch (error) {
        fail("notice.duplicateFailed", error);
      }
      set({ busy: false });
    },
    setSeries: (path, series) => change(host.setProjectSeries(path, series)),
    moveInSeries: (path, direction) => change(host.moveProjectInSeries(path, direction)),
    renameSeries: (from, to) => change(host.renameProjectSeries(from, to)),
    archiveProject: (path, archived) => change(host.archiveProject(path, archived)),
    removeRecent: (path) => change(host.removeRecentProject(path)),
  };
  return { operations, refresh };
}

export type RecentProjects = ReturnType<typeof createRecentProjects>;
