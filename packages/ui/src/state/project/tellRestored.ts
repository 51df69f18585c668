import type { DamagedRecords, ProjectManifest } from "@marlevo/core";
import { listNames } from "../../i18n/listNames";
import { t } from "../../i18n/t";
import type { ControllerDeps } from "./controllerDeps";

/** Names the scenes whose text comes from an older copy, for the author to read them through, and first those that have none left. */
export function tellRestored(
  { get, notify }: Pick<ControllerDeps, "get" | "notify">,
  { restoredFromBackup, lostScenes }: DamagedRecords,
): void {
  const scenes = titlesOf(get().manifest, restoredFromBackup);
  const lost = titlesOf(get().manifest, lostScenes);
  if (lost !== "") {
    const others = scenes && t("notice.restoredScenes", { scenes });
    notify("error", "notice.lostScenes", { scenes: lost, others });
  } else if (scenes === "") notify("warning", "notice.restoredFromBackup");
  else notify("warning", "notice.restoredScenes", { scenes });
}

/** Of those that are scenes of this project, as part of a sentence. */
export function titlesOf(manifest: ProjectManifest | null, ids: readonly string[]): string {
  const named = new Set(ids); // tens of thousands while a large folder is on its way
  return listNames(manifest?.binder.filter(({ id }) => named.has(id)).map(({ title }) => title) ?? []);
}
