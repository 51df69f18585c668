import type { Binder, BinderNode } from "./binderNode";
import { childrenOf, findNode } from "./lookups";

/**
 * Where a node goes when it is moved up or down by one line: into open folders and out of them again, past closed ones.
 * The place is one that `moveNode` takes; null at either end of the section.
 */
export function stepNode(
  binder: Binder,
  id: string,
  direction: -1 | 1,
  isOpen: (folder: BinderNode) => boolean,
): { readonly parentId: string; readonly index: number } | null {
  const node = findNode(binder, id);
  if (node.parentId === null) return null;
  const siblings = childrenOf(binder, node.parentId);
  const place = siblings.indexOf(node);
  const neighbour = siblings[place + direction];
  if (neighbour?.kind === "folder" && isOpen(neighbour)) {
    return { parentId: neighbour.id, index: direction === 1 ? 0 : childrenOf(binder, neighbour.id).length };
  }
  if (neighbour) return { parentId: node.parentId, index: place + direction };

  const folder = findNode(binder, node.parentId);
  if (folder.parentId === null) return null;
  const placeOfFolder = childrenOf(binder, folder.parentId).indexOf(folder);
  return { parentId: folder.parentId, index: direction === 1 ? placeOfFolder + 1 : placeOfFolder };
}
