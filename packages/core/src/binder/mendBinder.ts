import { isDeleted, restore, touch } from "../record/entityMeta";
import { compareTexts } from "../text/compareTexts";
import { indexOf } from "./binderIndex";
import { type Binder, type BinderNode, ROOT_ROLES, type RootRole } from "./binderNode";
import { ancestorsOf, findRoot } from "./lookups";
import { createRoot } from "./roots";

/**
 * A damaged file, or two devices whose outlines were merged, can leave a scene where nobody sees it: in a folder that is in the trash,
 * or in two folders that lie in each other. Such nodes come back in the manuscript, on every device the same ones.
 * A sound outline comes back as it is.
 */
export function mendBinder(binder: Binder, now = new Date()): Binder {
  const rooted = ROOT_ROLES.reduce((mended, role) => withOneRoot(mended, role, now), binder);
  const lost = new Set(rooted.filter((node) => isLost(rooted, node)));
  if (lost.size === 0) return rooted;
  const parentId = findRoot(rooted, "manuscript").id;
  return rooted.map((node) => (lost.has(node) ? touch({ ...node, parentId }, now) : node));
}

function withOneRoot(binder: Binder, role: RootRole, now: Date): Binder {
  const roots = binder.filter((node) => node.role === role);
  const [oldest, ...others] = roots.sort((a, b) => compareTexts(a.id, b.id));
  if (!oldest) return [...binder, createRoot(role, now)];
  const isInPlace = !isDeleted(oldest) && oldest.parentId === null;
  if (others.length === 0 && isInPlace) return binder;
  return binder.map((node) => {
    if (node === oldest) return isInPlace ? node : restore({ ...node, parentId: null }, now);
    return others.includes(node) ? asPlainFolder(node) : node;
  });
}

function asPlainFolder({ role: _, ...folder }: BinderNode): BinderNode {
  return folder;
}

function isLost(binder: Binder, node: BinderNode): boolean {
  if (node.role) return false;
  const above = ancestorsOf(binder, node);
  // Taking one folder out opens a circle; the lowest id names the same one wherever this runs.
  if (above.includes(node) && above.every((folder) => node.id <= folder.id)) return true;
  const parent = node.parentId === null ? undefined : indexOf(binder).nodes.get(node.parentId);
  const isShown = parent?.kind === "folder" && parent.role !== "trash" && !isDeleted(parent);
  return !isDeleted(node) && !isShown;
}
