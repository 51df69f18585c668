import { isDeleted } from "../record/entityMeta";
import { NotFoundError } from "../record/errors";
import { indexOf } from "./binderIndex";
import type { Binder, BinderNode, RootRole } from "./binderNode";

/** Where a node stands in the outline. */
export interface NodeLocation {
  readonly node: BinderNode;
  /** Neither the node nor any folder above it is in the trash. */
  readonly alive: boolean;
  /** The titles of the folders above it, outermost first. */
  readonly path: readonly string[];
}

export function findNode(binder: Binder, id: string): BinderNode {
  const node = indexOf(binder).nodes.get(id);
  if (!node) throw new NotFoundError("node", id);
  return node;
}

export function findRoot(binder: Binder, role: RootRole): BinderNode {
  const root = binder.find((node) => node.role === role);
  if (!root) throw new NotFoundError("node", role);
  return root;
}

/** The living children in outline order; null asks for the roots. */
export function childrenOf(binder: Binder, parentId: string | null): readonly BinderNode[] {
  return indexOf(binder).liveChildren.get(parentId) ?? [];
}

/** Everything below a node, deleted or not. */
export function descendantIds(binder: Binder, id: string): readonly string[] {
  const { children } = indexOf(binder);
  const found = new Set([id]); // a set, so that folders lying in each other end the walk
  for (const parentId of found) {
    for (const child of children.get(parentId) ?? []) found.add(child.id);
  }
  found.delete(id);
  return [...found];
}

/** The folders above a node, the nearest first. */
export function ancestorsOf(binder: Binder, node: BinderNode): readonly BinderNode[] {
  const { nodes } = indexOf(binder);
  const parentOf = ({ parentId }: BinderNode) => (parentId === null ? undefined : nodes.get(parentId));
  const found = new Set<BinderNode>();
  for (let folder = parentOf(node); folder && !found.has(folder); folder = parentOf(folder)) found.add(folder);
  return [...found];
}

/** The fixed section that a node lies in. What is in the trash still belongs to the one that it came from. */
export function sectionOf(binder: Binder, id: string): RootRole | undefined {
  const node = indexOf(binder).nodes.get(id);
  const role = node && ancestorsOf(binder, node).find((folder) => folder.role)?.role;
  return role === "trash" ? undefined : role;
}

/** Answers where a node stands, or null for an id that the outline does not know. */
export function makeLocator(binder: Binder): (id: string) => NodeLocation | null {
  return (id) => {
    const node = indexOf(binder).nodes.get(id);
    if (!node) return null;
    const ancestors = ancestorsOf(binder, node);
    return {
      node,
      alive: ![node, ...ancestors].some(isDeleted),
      path: ancestors.map((folder) => folder.title).reverse(),
    };
  };
}
