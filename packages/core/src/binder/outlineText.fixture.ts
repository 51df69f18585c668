import { createMeta } from "../record/entityMeta";
import type { Binder, BinderNode } from "./binderNode";
import { childrenOf, findRoot } from "./lookups";
import { createRootNodes } from "./roots";

const LONG_AGO = new Date("2026-01-01T00:00:00.000Z");

/** For tests: "I(a b) c" is a manuscript with a folder I that holds the scenes a and b, and a scene c. The titles are the ids. */
export function binderFrom(outline: string): Binder {
  const binder = [...createRootNodes(LONG_AGO)];
  const open = [findRoot(binder, "manuscript").id];
  for (const [word] of outline.matchAll(/[^\s()]+\(?|\)/g)) {
    if (word === ")") {
      open.pop();
      continue;
    }
    const kind = word.endsWith("(") ? "folder" : "text";
    const id = word.replace("(", "");
    const parentId = open.at(-1) ?? null;
    binder.push({ ...createMeta(LONG_AGO, id), kind, title: id, parentId, order: binder.length * 1024 });
    if (kind === "folder") open.push(id);
  }
  return binder;
}

export function outlineOf(binder: Binder, folderId = findRoot(binder, "manuscript").id): string {
  return childrenOf(binder, folderId)
    .map((node) => (node.kind === "folder" ? `${node.title}(${outlineOf(binder, node.id)})` : node.title))
    .join(" ");
}

/** For tests of outlines that no change could make. */
export function withFields(binder: Binder, id: string, fields: Partial<BinderNode>): Binder {
  return binder.map((node) => (node.id === id ? { ...node, ...fields } : node));
}
