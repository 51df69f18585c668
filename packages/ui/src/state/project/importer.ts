import {
  findRoot,
  type ImportOptions,
  type ImportResult,
  type ProjectManifest,
  reasonOf,
  withForeignWords,
} from "@marlevo/core";
import type { Importer } from "../projectController";
import type { ImportChoices, ImporterState, ImportSettings } from "../projectState";
import type { ControllerDeps } from "./controllerDeps";
import type { ManifestSaves } from "./manifestSaves";
import { noticeText } from "./noticeText";
import { takeSaved } from "./takeSaved";
import { manuscriptTotal, type WordCounts } from "./wordCounts";

interface ImporterDeps extends ControllerDeps {
  readonly counts: WordCounts;
  readonly manifest: ManifestSaves;
  readonly settle: () => Promise<boolean>;
}

type RunningImport = Extract<ImporterState, { step: "running" }>;

export function createImporter({ host, get, set, fail, counts, manifest, settle }: ImporterDeps): Importer {
  function choose(change: (importer: ImporterState) => Partial<ImportChoices>): void {
    const { importer } = get();
    if (importer) set({ importer: { ...importer, ...change(importer) } });
  }

  function toggle(list: "excluded" | "splitOff", path: string): void {
    choose(({ [list]: before }) => {
      const paths = new Set(before);
      if (!paths.delete(path)) paths.add(path);
      return { [list]: paths };
    });
  }

  /** The project may have been closed since it began. */
  function whileRunning(next: (running: RunningImport) => ImporterState): void {
    const { importer } = get();
    if (importer?.step === "running") set({ importer: next(importer) });
  }

  /** The outline as the import left it, with its folders open. */
  function adopt(result: ImportResult, sent: ProjectManifest, targetId: string): void {
    const { manifest: here, expanded } = get();
    if (here?.id !== result.manifest.id) return;
    const before = manuscriptTotal(get());
    const wrapper = result.manifest.binder.find(
      ({ kind, source }) => kind === "folder" && source?.path === result.report.sourcePath,
    );
    const { rev, updatedAt } = here.rev > result.manifest.rev ? here : result.manifest;
    set({
      // An idea may have been noted down meanwhile, and saved.
      manifest: { ...takeSaved(result.manifest, sent, here), rev, updatedAt },
      expanded: new Set([...expanded, targetId, ...(wrapper ? [wrapper.id] : [])]),
    });
    const words = manuscriptTotal(get()) - before;
    manifest.change((current) => {
      const goals = withForeignWords(current.goals, words);
      return goals === current.goals ? current : { ...current, goals };
    });
  }

  return {
    async open() {
      const folder = await host.pickImportFolder().catch((error) => {
        fail("notice.openFailed", error);
        return null;
      });
      if (!folder || !get().manifest) return; // the project may have been closed behind the dialog
      const choices: ImportChoices = {
        folder,
        settings: DEFAULT_IMPORT_SETTINGS,
        excluded: new Set(),
        splitOff: new Set(),
      };
      const scanning: ImporterState = { ...choices, step: "scanning" };
      set({ importer: scanning });
      const next = await host.scanImportFolder(folder).then(
        (scan): ImporterState => ({ ...choices, step: "preview", scan }),
        (error): ImporterState => ({ ...choices, step: "failed", error: reasonOf(error) }),
      );
      if (get().importer === scanning) set({ importer: next });
    },
    setSettings: (patch) => choose(({ settings }) => ({ settings: { ...settings, ...patch } })),
    toggleFile: (path) => toggle("excluded", path),
    toggleSplit: (path) => toggle("splitOff", path),
    setAllIncluded: (included) =>
      choose((importer) => {
        const files = importer.step === "preview" && !included ? importer.scan.files : [];
        return { excluded: new Set(files.map((file) => file.path)) };
      }),

    async start() {
      const { importer, manifest: before } = get();
      if (importer?.step !== "preview" || !before) return;
      const targetId = findRoot(before.binder, importer.settings.target).id;
      set({ importer: { ...importer, step: "running", progress: null } });
      counts.stop();
      try {
        if (!(await settle())) throw new Error(noticeText(get().notice ?? { key: "notice.saveFailed" }));
        const sent = get().manifest ?? before;
        const result = await host.runImport(importer.folder, optionsOf(importer, targetId), (progress) =>
          whileRunning((running) => ({ ...running, progress })),
        );
        adopt(result, sent, targetId);
        whileRunning((running) => ({ ...running, step: "report", result }));
      } catch (error) {
        whileRunning((running) => ({ ...running, step: "failed", error: reasonOf(error) }));
      }
      void counts.fillMissing();
    },
    cancel: () => host.cancelImport(),
    close() {
      if (get().importer?.step !== "running") set({ importer: null });
    },
  };
}

export const DEFAULT_IMPORT_SETTINGS: ImportSettings = {
  recognizeStyles: false,
  splitByChapters: true,
  detectChapterHeadings: false,
  wrapInRootFolder: true,
  lore: true,
  target: "manuscript",
};

function optionsOf({ settings, excluded, splitOff }: ImportChoices, targetFolderId: string): ImportOptions {
  const { recognizeStyles, splitByChapters, detectChapterHeadings, wrapInRootFolder, lore, target } = settings;
  return {
    styles: recognizeStyles ? "recognize" : "none",
    splitByChapters: recognizeStyles && splitByChapters,
    detectChapterHeadings: recognizeStyles && detectChapterHeadings,
    ...(target === "bible" && lore && { lore }),
    wrapInRootFolder,
    targetFolderId,
    exclude: [...excluded],
    splitOverrides: Object.fromEntries([...splitOff].map((path) => [path, false])),
  };
}
