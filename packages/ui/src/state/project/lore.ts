import {
  addCustomCategory,
  type Binder,
  categoryProblem,
  clearLoreKind,
  exportLoreSettings,
  importLoreSettings,
  isDefaultLore,
  type LoreSettings,
  moveLoreCategory,
  normalizeLoreSettings,
  removeCustomCategory,
  setLoreHidden,
  unusedBuiltinKinds,
  updateCustomCategory,
} from "@marlevo/core";
import type { LoreOperations } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import { isNamed } from "./failure";
import type { ManifestSaves } from "./manifestSaves";

/** The kinds of fichas that a project has, and what its lore menu shows. */
export function createLore({ get }: ControllerDeps, manifest: ManifestSaves): LoreOperations {
  const stored = () => get().manifest?.lore;

  function change(edit: (settings: LoreSettings | undefined) => LoreSettings, editBinder = (binder: Binder) => binder) {
    manifest.change(({ lore, ...project }) => {
      const settings = edit(lore);
      const binder = editBinder(project.binder);
      return isDefaultLore(settings) ? { ...project, binder } : { ...project, binder, lore: settings };
    });
  }

  return {
    addCategory(input) {
      const problem = categoryProblem(stored(), input.name);
      if (!problem) change((settings) => addCustomCategory(settings, input));
      return problem;
    },
    updateCategory(id, patch) {
      const problem = patch.name === undefined ? null : categoryProblem(stored(), patch.name, id);
      if (!problem) change((settings) => updateCustomCategory(settings, id, patch));
      return problem;
    },
    removeCategory: (id) =>
      change(
        (settings) => removeCustomCategory(settings, id),
        (binder) => clearLoreKind(binder, id),
      ),
    setHidden: (id, hidden) => change((settings) => setLoreHidden(settings, id, hidden)),
    hideUnused() {
      const unused = unusedBuiltinKinds(get().manifest?.binder ?? []);
      change((settings) =>
        unused.reduce((hidden, kind) => setLoreHidden(hidden, kind, true), normalizeLoreSettings(settings)),
      );
    },
    showAll: () => change((settings) => ({ ...normalizeLoreSettings(settings), hidden: [] })),
    move: (id, direction) => change((settings) => moveLoreCategory(settings, id, direction)),
    exportText: () => exportLoreSettings(stored()),
    importText(text) {
      try {
        const { settings, added, skipped } = importLoreSettings(stored(), text);
        if (added.length > 0 || settings.hidden.length > 0) change(() => settings);
        return { added, skipped };
      } catch (error) {
        if (!isNamed(error, "LoreRuleError")) throw error;
        return { error: error.message };
      }
    },
  };
}
