import type { Binder, BinderNode } from "../binder/binderNode";
import { mendBinder } from "../binder/mendBinder";
import { hasSameInfo } from "../binder/nodeInfo";
import { isDeleted } from "../record/entityMeta";
import { isSame } from "../record/isSame";
import type { ProjectManifest } from "../store/records";
import { compareRecency } from "./compareRecency";

/**
 * One outline out of two that were changed on different devices. Nothing made on either of them disappears,
 * and every living node can be reached. The same manifests and the same time always give the same result.
 */
export function mergeManifests({
  local,
  cloud,
  now = new Date(),
}: {
  readonly local: ProjectManifest;
  readonly cloud: ProjectManifest;
  readonly now?: Date;
}): { readonly merged: ProjectManifest } {
  const newer = compareRecency(cloud, local) > 0 ? cloud : local;
  return {
    merged: {
      ...newer,
      id: local.id,
      createdAt: local.createdAt,
      updatedAt: now.toISOString(),
      rev: Math.max(local.rev, cloud.rev) + 1,
      deletedAt: isDeleted(local) && isDeleted(cloud) ? newer.deletedAt : null,
      binder: mendBinder(mergeBinders(local.binder, cloud.binder), now),
    },
  };
}

/** Whether two outlines tell the same book. Neither the order of their lists nor the count of their saves matters. */
export function hasSameBook(a: ProjectManifest, b: ProjectManifest): boolean {
  const nodesOf = ({ binder }: ProjectManifest) => Object.fromEntries(binder.map((node) => [node.id, node]));
  return isSame({ ...a, ...NO_MATTER, binder: nodesOf(a) }, { ...b, ...NO_MATTER, binder: nodesOf(b) });
}

const NO_MATTER = { rev: 0, updatedAt: "", createdAt: "" };

function mergeBinders(local: Binder, cloud: Binder): Binder {
  const inCloud = new Map(cloud.map((node) => [node.id, node]));
  const localIds = new Set(local.map((node) => node.id));
  const merged = local.map((node) => mergeNodes(node, inCloud.get(node.id) ?? node));
  return [...merged, ...cloud.filter((node) => !localIds.has(node.id))];
}

/** A node is taken whole from one side: half a move and half a new title would be a node that nobody wrote. */
function mergeNodes(local: BinderNode, cloud: BinderNode): BinderNode {
  const newer = compareRecency(cloud, local) > 0 ? cloud : local;
  if (sameNodeContent(local, cloud)) return newer;
  const winner = editedAfterDeletion(local, cloud) ?? editedAfterDeletion(cloud, local) ?? newer;
  return { ...winner, rev: Math.max(local.rev, cloud.rev) + 1 };
}

/** Who writes on in a scene does not know that it was thrown away elsewhere, so the text wins. */
function editedAfterDeletion(deleted: BinderNode, alive: BinderNode): BinderNode | null {
  return isDeleted(deleted) && !isDeleted(alive) && alive.updatedAt > deleted.updatedAt ? alive : null;
}

/** Word counts and automatic titles come from the text, so they make no difference. */
export function sameNodeContent(a: BinderNode, b: BinderNode): boolean {
  return PLACE_FIELDS.every((field) => a[field] === b[field]) && hasSameInfo(a, b);
}

const PLACE_FIELDS = ["title", "parentId", "order", "deletedAt"] as const;
