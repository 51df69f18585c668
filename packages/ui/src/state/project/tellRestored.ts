import { type DamagedRecords, namesOfRecords, type ProjectManifest } from "@marlevo/core";
import { listNames } from "../../i18n/listNames";
import { t } from "../../i18n/t";
import type { ControllerDeps } from "./controllerDeps";

/**
 * Names the scenes whose text comes from an older copy, for the author to read them through, and first those that have none left.
 * Whatever else can't be read has no name any more.
 */
export function tellRestored(
  { get, notify }: Pick<ControllerDeps, "get" | "notify">,
  { restoredFromBackup, lostScenes, lostRecords }: DamagedRecords,
): void {
  const scenes = titlesOf(get().manifest, restoredFromBackup);
  const lost = titlesOf(get().manifest, lostScenes);
  const records = new Intl.ListFormat("es").format(namesOfRecords(lostRecords));
  if (lost !== "" || records !== "") {
    const restored = scenes && t("notice.restoredScenes", { scenes });
    const values = { records, count: lostRecords.length, others: restored };
    const others = lost !== "" && records !== "" ? t("notice.lostRecords", values) : restored;
    notify("error", lost ? "notice.lostScenes" : "notice.lostRecords", { ...values, scenes: lost, others });
  } else if (scenes === "") notify("warning", "notice.restoredFromBackup");
  else notify("warning", "notice.restoredScenes", { scenes });
}

/** Of those that are scenes of this project, as part of a sentence. */
export function titlesOf(manifest: ProjectManifest | null, ids: readonly string[]): string {
  const named = new Set(ids); // tens of thousands while a large folder is on its way
  return listNames(manifest?.binder.filter(({ id }) => named.has(id)).map(({ title }) => title) ?? []);
}
