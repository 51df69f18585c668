/*
 * Adds a folder or a scene to the outline and returns the new list together with the node. The
 * parent is checked first, so a refused call has worked out nothing; then makeRoom finds an order
 * among the living siblings.
 */
import { createMeta } from "../record/entityMeta";
import { BinderRuleError } from "../record/errors";
import type { Binder, BinderNode } from "./binderNode";
import { childrenOf, findNode } from "./lookups";
import { makeRoom } from "./order";
import { isInTrash } from "./trash";

export interface NewNode {
  /** For a scene whose text is on the disk already. */
  readonly id?: string;
  readonly kind: BinderNode["kind"];
  readonly title: string;
  readonly parentId: string;
  /** Among the living children; last when absent. */
  readonly index?: number;
}

export const NEW_SCENE_TITLE = "Escena nueva";
export const NEW_FOLDER_TITLE = "Carpeta nueva";

export function createNode(binder: Binder, input: NewNode, now = new Date()): { binder: Binder; node: BinderNode } {
  const parent = findNode(binder, input.parentId);
  if (parent.kind !== "folder") throw new BinderRuleError("Solo las carpetas pueden tener hijos.");
  if (isInTrash(binder, parent)) throw new BinderRuleError("No se puede crear dentro de la papelera.");

  const siblings = childrenOf(binder, parent.id);
  // The index counts living children only, as childrenOf leaves the deleted ones out.
  const room = makeRoom(binder, siblings, input.index ?? siblings.length);
  const node: BinderNode = {
    ...createMeta(now, input.id),
    kind: input.kind,
    title: input.title.trim() || (input.kind === "folder" ? NEW_FOLDER_TITLE : NEW_SCENE_TITLE),
    parentId: parent.id,
    order: room.order,
  };
  // Build on room.binder, not on binder: siblings may have got new orders there. The node can go
  // at the end of the list because its order decides where it is shown.
  return { binder: [...room.binder, node], node };
}
