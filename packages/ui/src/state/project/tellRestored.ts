import type { ProjectManifest } from "@marlevo/core";
import { listNames } from "../../i18n/listNames";
import type { ControllerDeps } from "./controllerDeps";

/** Names the scenes whose text comes from an older copy, for the author to read them through. */
export function tellRestored({ get, notify }: Pick<ControllerDeps, "get" | "notify">, ids: readonly string[]): void {
  const scenes = titlesOf(get().manifest, ids);
  if (scenes === "") notify("warning", "notice.restoredFromBackup");
  else notify("warning", "notice.restoredScenes", { scenes });
}

/** Of those that are scenes of this project, as part of a sentence. */
export function titlesOf(manifest: ProjectManifest | null, ids: readonly string[]): string {
  return listNames(manifest?.binder.filter((node) => ids.includes(node.id)).map((node) => node.title) ?? []);
}
