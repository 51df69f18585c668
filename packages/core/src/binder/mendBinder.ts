import { isDeleted, restore } from "../record/entityMeta";
import { compareTexts } from "../text/compareTexts";
import { indexOf } from "./binderIndex";
import { type Binder, type BinderNode, ROOT_ROLES, type RootRole } from "./binderNode";
import { findRoot, sectionOf } from "./lookups";
import { createRoot } from "./roots";

/**
 * A damaged file, or two devices whose outlines were merged, can leave a scene where nobody sees it: in a folder that is in the trash,
 * or in two folders that lie in each other. A folder comes back with what is alive in it, and folders that lie in each other come out
 * into their section, which the outlines `before` still know; on every device the same ones. A sound outline comes back as it is.
 */
export function mendBinder(binder: Binder, now = new Date(), before: readonly Binder[] = []): Binder {
  const rooted = ROOT_ROLES.reduce((mended, role) => withOneRoot(mended, role, now), binder);
  const circular = circleOpeners(rooted);
  const lost = new Set(rooted.filter((node) => circular.has(node) || isNowhere(rooted, node)));
  if (lost.size === 0) return withFoldersInUse(rooted);
  const placed = rooted.map((node) => {
    if (!lost.has(node)) return node;
    const role = [rooted, ...before].map((outline) => sectionOf(outline, node.id)).find(Boolean) ?? "manuscript";
    return { ...node, parentId: findRoot(rooted, role).id, rev: node.rev + 1 };
  });
  return withFoldersInUse(placed);
}

function withOneRoot(binder: Binder, role: RootRole, now: Date): Binder {
  const roots = binder.filter((node) => node.role === role);
  const [oldest, ...others] = roots.sort((a, b) => compareTexts(a.id, b.id));
  if (!oldest) return [...binder, createRoot(role, now)];
  const isInPlace = !isDeleted(oldest) && oldest.parentId === null && oldest.kind === "folder";
  if (others.length === 0 && isInPlace) return binder;
  return binder.map((node) => {
    if (node === oldest) return isInPlace ? node : restore({ ...node, parentId: null, kind: "folder" }, now);
    return others.includes(node) ? asFolderIn(oldest, node) : node;
  });
}

function asFolderIn({ id: parentId }: BinderNode, { role: _, ...folder }: BinderNode): BinderNode {
  return { ...folder, parentId };
}

function isNowhere(binder: Binder, node: BinderNode): boolean {
  if (node.role || isDeleted(node)) return false;
  const parent = parentOf(binder, node);
  return parent?.kind !== "folder" || parent.role === "trash";
}

/**
 * Who puts something into a folder, or writes on in it, does not know that it was thrown away elsewhere. It takes the time of what
 * is alive in it: whoever throws that away later throws away the folder too.
 */
function withFoldersInUse(binder: Binder): Binder {
  const times = new Map<BinderNode, string>();
  for (const node of binder) {
    let folder = isDeleted(node) ? undefined : parentOf(binder, node);
    for (; folder && isDeleted(folder) && !times.has(folder); folder = parentOf(binder, folder)) {
      times.set(folder, node.updatedAt);
    }
  }
  if (times.size === 0) return binder;
  return binder.map((node) => {
    const updatedAt = times.get(node);
    return updatedAt === undefined ? node : { ...node, deletedAt: null, updatedAt, rev: node.rev + 1 };
  });
}

/** Taking one folder out opens a circle; the lowest id names the same one wherever this runs. No node is looked at twice. */
function circleOpeners(binder: Binder): ReadonlySet<BinderNode> {
  const openers = new Set<BinderNode>();
  const metFrom = new Map<BinderNode, BinderNode>();
  for (const start of binder) {
    let node: BinderNode | undefined = start;
    for (; node && !metFrom.has(node); node = parentOf(binder, node)) metFrom.set(node, start);
    if (!node || metFrom.get(node) !== start) continue;
    let lowest = node;
    for (let next = parentOf(binder, node); next && next !== node; next = parentOf(binder, next)) {
      if (next.id < lowest.id) lowest = next;
    }
    openers.add(lowest);
  }
  return openers;
}

function parentOf(binder: Binder, { parentId }: BinderNode): BinderNode | undefined {
  return parentId === null ? undefined : indexOf(binder).nodes.get(parentId);
}
