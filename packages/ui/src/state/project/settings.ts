import { resolveWritingSettings, withDailyGoal } from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import { createFileMaking } from "./fileMaking";
import type { ManifestSaves } from "./manifestSaves";
import { manuscriptTotal } from "./wordCounts";

/** What the author decides for a project and takes along with it. */
export function createSettings(
  deps: ControllerDeps,
  manifest: ManifestSaves,
  settle: () => Promise<boolean>,
): Pick<ProjectController, "setWriting" | "setDailyGoal" | "compile"> {
  const { host, get } = deps;
  const makeFile = createFileMaking(deps, settle);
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
    compile(options) {
      const author = options.author.trim();
      manifest.change((project) =>
        author === (project.author ?? "") ? project : { ...project, author: author || undefined },
      );
      return makeFile("notice.compileFailed", () => host.compileBook({ ...options, author }));
    },
  };
}
