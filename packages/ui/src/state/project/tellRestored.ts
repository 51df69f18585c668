import { t } from "../../i18n/t";
import type { ControllerDeps } from "./controllerDeps";

const MAX_NAMED = 3;

/** Names the scenes whose text comes from an older copy, for the author to read them through. */
export function tellRestored({ get, notify }: Pick<ControllerDeps, "get" | "notify">, ids: readonly string[]): void {
  const scenes = get().manifest?.binder.filter((node) => ids.includes(node.id)) ?? [];
  const names = scenes.slice(0, MAX_NAMED).map((scene) => `«${scene.title}»`);
  if (scenes.length > MAX_NAMED) names.push(t("notice.moreScenes", { count: scenes.length - MAX_NAMED }));
  if (names.length === 0) notify("warning", "notice.restoredFromBackup");
  else notify("warning", "notice.restoredScenes", { scenes: new Intl.ListFormat("es").format(names) });
}
