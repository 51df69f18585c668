import { resolveWritingSettings, withDailyGoal } from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import type { ManifestSaves } from "./manifestSaves";
import { manuscriptTotal } from "./wordCounts";

/** What the author decides for a project and takes along with it. */
export function createSettings(
  { host, get, fail }: ControllerDeps,
  manifest: ManifestSaves,
  settle: () => Promise<boolean>,
): Pick<ProjectController, "setWriting" | "setDailyGoal" | "compile"> {
  return {
    setWriting: (patch) =>
      manifest.change((project) => {
        const current = resolveWritingSettings(project.writing);
        const paragraph = { ...current.paragraph, ...patch.paragraph };
        return { ...project, writing: resolveWritingSettings({ ...current, ...patch, paragraph }) };
      }),
    setDailyGoal(value) {
      const total = manuscriptTotal(get());
      manifest.change((project) => ({ ...project, goals: withDailyGoal(project.goals, value, total) }));
    },
    async compile(options) {
      const author = options.author.trim();
      manifest.change((project) =>
        author === (project.author ?? "") ? project : { ...project, author: author || undefined },
      );
      if (!(await settle())) return null;
      try {
        return await host.compileBook({ ...options, author });
      } catch (error) {
        fail("notice.compileFailed", error);
        return null;
      }
    },
  };
}
