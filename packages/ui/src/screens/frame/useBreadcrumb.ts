import { makeLocator } from "@marlevo/core";
import { useShallow } from "zustand/react/shallow";
import { t } from "../../i18n/t";
import type { ProjectState } from "../../state/projectState";
import { useProject } from "../../state/useProject";

/** The titles that lead to the selected scene, from the project's own. */
export function useBreadcrumb(): readonly string[] {
  return useProject(useShallow(breadcrumbOf));
}

function breadcrumbOf({ manifest, selectedId }: ProjectState): readonly string[] {
  if (!manifest) return [];
  const place = selectedId === null ? null : makeLocator(manifest.binder)(selectedId);
  if (!place) return [manifest.title, t("header.noScene")];
  return [manifest.title, ...place.path, place.node.title];
}
