import type { Binder, BinderNode } from "./binderNode";
import { childrenOf } from "./lookups";
import { trashedRoots } from "./trash";

export interface OutlineRow {
  readonly node: BinderNode;
  /** 0 for the children of the folder asked for. */
  readonly depth: number;
}

/** A visible line of the binder. */
export interface BinderRow extends OutlineRow {
  readonly hasChildren: boolean;
  readonly expanded: boolean;
}

/** All that lives below a folder in reading order, each folder before its contents; null asks for the whole outline. */
export function outlineRows(
  binder: Binder,
  folderId: string | null,
  isEntered = (_folder: BinderNode) => true,
): readonly OutlineRow[] {
  const rows: OutlineRow[] = [];
  const met = new Set([folderId]); // folders lying in each other would never end
  const waiting: OutlineRow[] = [];
  const enter = (parentId: string | null, depth: number) => {
    for (const node of childrenOf(binder, parentId).toReversed()) waiting.push({ node, depth });
  };
  enter(folderId, 0);
  for (let row = waiting.pop(); row; row = waiting.pop()) {
    if (met.has(row.node.id)) continue;
    met.add(row.node.id);
    rows.push(row);
    if (row.node.kind === "folder" && isEntered(row.node)) enter(row.node.id, row.depth + 1);
  }
  return rows;
}

/** The rows of the binder, with the folders that the author opened. */
export function flattenVisible(binder: Binder, expanded: ReadonlySet<string>): readonly BinderRow[] {
  const trashed = trashedRoots(binder);
  return outlineRows(binder, null, (folder) => expanded.has(folder.id)).flatMap(({ node, depth }): BinderRow[] => {
    const isTrash = node.role === "trash";
    const hasChildren = (isTrash ? trashed : childrenOf(binder, node.id)).length > 0;
    const row = { node, depth, hasChildren, expanded: hasChildren && expanded.has(node.id) };
    if (!isTrash || !row.expanded) return [row];
    return [row, ...trashed.map((node) => ({ node, depth: depth + 1, hasChildren: false, expanded: false }))];
  });
}

/** The living scenes below a folder in reading order. */
export function scenesOfFolder(binder: Binder, folderId: string | null): readonly BinderNode[] {
  return outlineRows(binder, folderId)
    .map((row) => row.node)
    .filter((node) => node.kind === "text");
}

/** The chosen scenes in reading order, whatever the order of the ids. */
export function scenesInBinderOrder(binder: Binder, ids: Iterable<string>): readonly BinderNode[] {
  const chosen = new Set(ids);
  return scenesOfFolder(binder, null).filter((scene) => chosen.has(scene.id));
}
