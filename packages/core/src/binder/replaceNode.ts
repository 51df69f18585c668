import type { Binder, BinderNode } from "./binderNode";

export function replaceNode(binder: Binder, changed: BinderNode): Binder {
  return binder.map((node) => (node.id === changed.id ? changed : node));
}
