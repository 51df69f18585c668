import type { Binder, BinderNode } from "../binder/binderNode";
import { findNode } from "../binder/lookups";
import { scenesOfFolder } from "../binder/outline";

/** How much of the book a list of notes or bookmarks covers. */
export type NoteScope = "scene" | "chapter" | "project";

/** The scenes in it, seen from the selected one. The chapter is the folder around a scene, with all that lies below. */
export function scopeDocIds(binder: Binder, selected: BinderNode | undefined, scope: NoteScope): ReadonlySet<string> {
  if (scope === "project") return idsOf(scenesOfFolder(binder, null));
  if (!selected) return new Set();
  const folder = selected.parentId === null ? undefined : findNode(binder, selected.parentId);
  return scope === "chapter" && folder && !folder.role
    ? idsOf(scenesOfFolder(binder, folder.id))
    : new Set([selected.id]);
}

function idsOf(scenes: readonly BinderNode[]): ReadonlySet<string> {
  return new Set(scenes.map(({ id }) => id));
}
