import { isDeleted } from "../record/entityMeta";
import { remembered } from "../record/remembered";
import type { Binder, BinderNode } from "./binderNode";

interface BinderIndex {
  readonly nodes: ReadonlyMap<string, BinderNode>;
  /** By parent, in outline order, with the deleted ones. */
  readonly children: ReadonlyMap<string | null, readonly BinderNode[]>;
  readonly liveChildren: ReadonlyMap<string | null, readonly BinderNode[]>;
}

/** Looking up a node or its children never searches the list, however long the book. */
export const indexOf = remembered((binder: Binder): BinderIndex => {
  const nodes = new Map<string, BinderNode>();
  const children = new Map<string | null, BinderNode[]>();
  const liveChildren = new Map<string | null, BinderNode[]>();
  for (const node of inOutlineOrder(binder)) {
    nodes.set(node.id, node);
    add(children, node);
    if (!isDeleted(node)) add(liveChildren, node);
  }
  return { nodes, children, liveChildren };
});

function inOutlineOrder(binder: Binder): Binder {
  return [...binder].sort((a, b) => a.order - b.order);
}

function add(groups: Map<string | null, BinderNode[]>, node: BinderNode): void {
  const group = groups.get(node.parentId);
  if (group) group.push(node);
  else groups.set(node.parentId, [node]);
}
