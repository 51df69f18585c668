import { isDeleted, touch } from "../record/entityMeta";
import { BinderRuleError } from "../record/errors";
import type { Binder } from "./binderNode";
import { ancestorsOf, childrenOf, findNode, findRoot } from "./lookups";
import { makeRoom } from "./order";
import { replaceNode } from "./replaceNode";
import { isInTrash, trashNode } from "./trash";

/** The index counts among the new parent's living children, the moved node left out. */
export function moveNode(binder: Binder, id: string, newParentId: string, index: number, now = new Date()): Binder {
  const node = findNode(binder, id);
  if (node.role) throw new BinderRuleError("Las secciones fijas no se pueden mover.");
  const parent = findNode(binder, newParentId);
  if (parent.kind === "folder" && isInTrash(binder, parent)) return trashNode(binder, id, now);
  if (parent.kind !== "folder") throw new BinderRuleError("Solo las carpetas pueden tener hijos.");
  if (isDeleted(node)) throw new BinderRuleError("Restaura el elemento antes de moverlo.");
  if ([parent, ...ancestorsOf(binder, parent)].includes(node)) {
    throw new BinderRuleError("No se puede mover una carpeta dentro de sí misma.");
  }
  const siblings = childrenOf(binder, parent.id).filter((child) => child !== node);
  const room = makeRoom(binder, siblings, index);
  return replaceNode(room.binder, touch({ ...node, parentId: parent.id, order: room.order }, now));
}

/** Where a dragged node is let go over a row of the outline. */
export type DropZone = "before" | "inside" | "after";

/** The place that `moveNode` takes for a drop. */
export function resolveDrop(
  binder: Binder,
  draggedId: string,
  targetId: string,
  zone: DropZone,
): { parentId: string; index: number } {
  const target = findNode(binder, targetId);
  const isInside = target.kind === "folder" && (zone === "inside" || target.parentId === null);
  // Only a damaged outline holds a scene without a folder; what is dropped beside it goes to the manuscript.
  const parentId = isInside ? target.id : (target.parentId ?? findRoot(binder, "manuscript").id);
  const siblings = childrenOf(binder, parentId).filter((child) => child.id !== draggedId);
  const place = siblings.findIndex((child) => child.id === targetId);
  if (place < 0) return { parentId, index: siblings.length };
  return { parentId, index: zone === "before" ? place : place + 1 };
}
