import type { Binder, BinderNode } from "./binderNode";
import { ancestorsOf, childrenOf, findRoot } from "./lookups";

/** What can be read as one book: the whole manuscript, then each folder that lies directly in it. */
export function bookChoices(binder: Binder): readonly BinderNode[] {
  const manuscript = findRoot(binder, "manuscript");
  return [manuscript, ...childrenOf(binder, manuscript.id).filter((node) => node.kind === "folder")];
}

/** The book that holds a node, the whole manuscript for a scene directly in it, or null for what is no part of the manuscript. */
export function bookOf(binder: Binder, nodeId: string): BinderNode | null {
  const node = binder.find(({ id }) => id === nodeId);
  if (!node) return null;
  const [root, top] = [node, ...ancestorsOf(binder, node)].reverse();
  if (root?.role !== "manuscript") return null;
  return top?.kind === "folder" ? top : root;
}
