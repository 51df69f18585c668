import { isDeleted, markDeleted, restore } from "../record/entityMeta";
import { BinderRuleError } from "../record/errors";
import { compareTexts } from "../text/compareTexts";
import { indexOf } from "./binderIndex";
import type { Binder, BinderNode } from "./binderNode";
import { ancestorsOf, descendantIds, findNode, findRoot, sectionOf } from "./lookups";

/** Sends a node to the trash with all that lives below it. One common time marks what went together. */
export function trashNode(binder: Binder, id: string, now = new Date()): Binder {
  const node = findNode(binder, id);
  if (node.role) throw new BinderRuleError("Las secciones fijas no se pueden borrar.");
  if (isDeleted(node)) return binder;
  const going = new Set([id, ...descendantIds(binder, id)]);
  return binder.map((each) => (going.has(each.id) && !isDeleted(each) ? markDeleted(each, now) : each));
}

/** Brings back a node and what went to the trash with it. When its folder is gone, it comes back in its section. */
export function restoreNode(binder: Binder, id: string, now = new Date()): Binder {
  const node = findNode(binder, id);
  if (!isDeleted(node)) return binder;
  const parentId = openFolderOf(binder, id).id;
  const subtree = new Set([id, ...descendantIds(binder, id)]);
  return binder.map((each) => {
    if (!subtree.has(each.id) || each.deletedAt !== node.deletedAt) return each;
    return restore(each.id === id ? { ...each, parentId } : each, now);
  });
}

/** Where the author finds what belongs beside a node: in its folder, or in its section when that is in the trash or gone. */
export function openFolderOf(binder: Binder, id: string): BinderNode {
  const { nodes } = indexOf(binder);
  const parent = nodes.get(nodes.get(id)?.parentId ?? "");
  const isOpen = parent !== undefined && !isInTrash(binder, parent);
  return isOpen ? parent : findRoot(binder, sectionOf(binder, id) ?? "manuscript");
}

/** For who writes on in a scene that was thrown away elsewhere: it comes back where it was, and the folders around it too. */
export function bringBack(binder: Binder, id: string, now = new Date()): Binder {
  const node = findNode(binder, id);
  const gone = new Set([node, ...ancestorsOf(binder, node)].filter(isDeleted));
  return gone.size === 0 ? binder : binder.map((each) => (gone.has(each) ? restore(each, now) : each));
}

/** What the trash lists: the newest first, a folder without its contents. */
export function trashedRoots(binder: Binder): readonly BinderNode[] {
  const deletedIds = new Set(binder.filter(isDeleted).map((node) => node.id));
  return binder
    .filter((node) => isDeleted(node) && (node.parentId === null || !deletedIds.has(node.parentId)))
    .sort((a, b) => compareTexts(b.deletedAt ?? "", a.deletedAt ?? ""));
}

/** A folder in the trash is as good as the trash itself: what is put there is out of the author's sight. */
export function isInTrash(binder: Binder, node: BinderNode): boolean {
  return node.role === "trash" || [node, ...ancestorsOf(binder, node)].some(isDeleted);
}
