import type { Binder, BinderNode } from "../binder/binderNode";
import { NEW_SCENE_TITLE } from "../binder/createNode";
import { mendBinder } from "../binder/mendBinder";
import { hasSameInfo } from "../binder/nodeInfo";
import { isDeleted } from "../record/entityMeta";
import { isSame } from "../record/isSame";
import { mergeFields } from "../record/mergeValues";
import type { ProjectManifest } from "../store/records";
import { compareTexts } from "../text/compareTexts";
import { compareRecency } from "./compareRecency";
import { joinParts } from "./joinParts";
import { joinSaves } from "./outlineSaves";

interface Outlines {
  /** What both were made from. null when nobody knows it any more. */
  readonly base: ProjectManifest | null;
  readonly local: ProjectManifest;
  readonly cloud: ProjectManifest;
  /** Scenes that one side alone threw away, without having read what the other has written in them. */
  readonly writtenOn?: ReadonlySet<string>;
  readonly now?: Date;
}

/**
 * One outline out of two that were changed on different devices. Nothing made on either of them disappears, and every living
 * node can be reached. What one of them alone has changed since `base` holds; where both did, the later change.
 * The same manifests and the same time always give the same result, and `cloud` itself when that holds all that is here.
 */
export function mergeManifests({ base: agreed, local, cloud, writtenOn = new Set(), now = new Date() }: Outlines): {
  readonly merged: ProjectManifest;
} {
  const binder = mergeBinders(agreed?.binder ?? [], local.binder, cloud.binder, writtenOn);
  const base = agreed && cloud.rev > agreed.rev ? agreed : null;
  const [later, earlier] = inOrder(base, local, cloud);
  const merged = {
    ...(base ? mergeFields(withoutBinder(base), withoutBinder(later), withoutBinder(earlier)) : later),
    id: local.id,
    createdAt: local.createdAt,
    updatedAt: now.toISOString(),
    rev: Math.max(local.rev, cloud.rev) + 1,
    deletedAt: isDeleted(local) && isDeleted(cloud) ? later.deletedAt : null,
    saves: joinSaves(local, cloud),
    binder: mendBinder(binder, now, [cloud.binder, local.binder]),
  };
  // Whoever holds the local one goes by its revision, and would not notice another with the same or a lower one.
  return { merged: cloud.rev > local.rev && hasSameBook(merged, cloud) ? cloud : merged };
}

/** Neither the order of the lists nor the count of the saves matters. */
function hasSameBook(a: ProjectManifest, b: ProjectManifest): boolean {
  const nodesOf = ({ binder }: ProjectManifest) => Object.fromEntries(binder.map((node) => [node.id, node]));
  return isSame({ ...a, ...NO_MATTER, binder: nodesOf(a) }, { ...b, ...NO_MATTER, binder: nodesOf(b) });
}

const NO_MATTER = { rev: 0, updatedAt: "", createdAt: "", saves: [] };

function withoutBinder({ binder: _, ...manifest }: ProjectManifest) {
  return manifest;
}

/**
 * The later one first. Since a common past, the time of the change tells: who saves more often is not right more often.
 * Without one, the count of saves also tells an old copy from what was made of it. Of two from one moment every computer must
 * choose the same, or they would answer each other for ever.
 */
function inOrder<T extends ProjectManifest | BinderNode>(base: unknown, local: T, cloud: T): readonly [T, T] {
  const recency = base ? compareTexts(cloud.updatedAt, local.updatedAt) : compareRecency(cloud, local);
  const order = recency || compareTexts(JSON.stringify(cloud), JSON.stringify(local));
  return order > 0 ? [cloud, local] : [local, cloud];
}

function mergeBinders(base: Binder, local: Binder, cloud: Binder, writtenOn: ReadonlySet<string>): Binder {
  const [before, here, there] = [base, local, cloud].map((binder) => new Map(binder.map((node) => [node.id, node])));
  return joinLists(local, cloud).map((node) => {
    const [ours, theirs] = [here?.get(node.id), there?.get(node.id)];
    return ours && theirs ? mergeNodes(before?.get(node.id), ours, theirs, writtenOn.has(node.id)) : node;
  });
}

/**
 * Two scenes that were added last on two devices have the same `order`, and stand as the list has them. So it keeps the order that
 * somebody has seen already, and only where nobody has, what is new here comes first.
 */
function joinLists(local: Binder, cloud: Binder): Binder {
  const places = new Map(local.map(({ id }, place) => [id, place]));
  const known = new Set(cloud.map(({ id }) => id));
  const joined: BinderNode[] = [];
  let [from, fromCloud] = [0, 0];
  for (const to of [...cloud.keys(), cloud.length]) {
    const place = to === cloud.length ? local.length : places.get(cloud[to]?.id ?? "");
    if (place === undefined) continue;
    joined.push(...local.slice(from, place).filter(({ id }) => !known.has(id)), ...cloud.slice(fromCloud, to + 1));
    [from, fromCloud] = [Math.max(from, place), to + 1];
  }
  return joined;
}

/** One node out of two. `isWrittenOn` keeps it although one side threw it away. */
export function mergeNodes(
  agreed: BinderNode | undefined,
  local: BinderNode,
  cloud: BinderNode,
  isWrittenOn: boolean,
): BinderNode {
  // Every change raises the revision. What differs without that was written beside the base: two devices sent in one moment.
  const isFrom = (base: BinderNode, node: BinderNode) => node.rev > base.rev || sameNodeContent(node, base);
  const base = agreed && isFrom(agreed, local) && isFrom(agreed, cloud) ? agreed : undefined;
  if (isSame(local, base) && !isWrittenOn) return cloud;
  if (isSame(cloud, base) && !isWrittenOn) return local;
  const [later, earlier] = inOrder(base, local, cloud);
  if (!base && sameNodeContent(local, cloud)) return later;
  const [deleted, alive] = isDeleted(local) ? [local, cloud] : [cloud, local];
  const isKept = isWrittenOn || isEditedAfterDeletion(deleted, alive);
  const whole = isKept ? alive : later;
  const merged = base ? mergeChanges(base, later, earlier) : mergeUnknown(whole, whole === local ? cloud : local);
  const node = isKept ? { ...merged, deletedAt: null } : merged;
  const isNews = !sameNodeContent(local, cloud);
  // A window that holds the local one would take news with a lower revision for something older, and undo them for ever.
  const isSeen = !isNews || cloud.rev > local.rev;
  if (isSeen && isSame({ ...node, rev: cloud.rev, updatedAt: cloud.updatedAt }, cloud)) return cloud;
  const { updatedAt } = compareTexts(local.updatedAt, cloud.updatedAt) > 0 ? local : cloud; // with what both did, it is no older
  return { ...node, updatedAt, rev: Math.max(local.rev, cloud.rev) + (isNews ? 1 : 0) };
}

/** Nobody knows what both came from, so what either says about the scene stays. */
function mergeUnknown(node: BinderNode, other: BinderNode): BinderNode {
  return { ...inOwnPlace(node, other), synopsis: joinSynopses(undefined, node.synopsis, other.synopsis) };
}

/**
 * A sync that broke off can bring a scene's text without its node. Then the text begins another one, at the end of the manuscript,
 * until the outline comes: the first one knows where the scene belongs, and what it is called.
 */
function inOwnPlace(node: BinderNode, other: BinderNode): BinderNode {
  const isFirst = node.createdAt < other.createdAt;
  if (!isFirst && !(other.createdAt < node.createdAt)) return node; // one scene, or an old file without its date
  const first = isFirst ? node : other;
  const { createdAt, parentId, order } = first;
  const hasName = node.title !== NEW_SCENE_TITLE && !node.autoTitle;
  const { title, autoTitle } = hasName ? node : first;
  return { ...mergeFields({}, node, other), createdAt, parentId, order, title, autoTitle };
}

function mergeChanges(base: BinderNode, later: BinderNode, earlier: BinderNode): BinderNode {
  const sides = [later, earlier];
  // Another folder counts for more than another place in the old one, and a title by hand for more than one from the text.
  const placed =
    sides.find((node) => node.parentId !== base.parentId) ?? sides.find((node) => node.order !== base.order);
  const retitled = sides.filter((node) => node.title !== base.title);
  const { title, autoTitle } = retitled.find((node) => !node.autoTitle) ?? retitled[0] ?? later;
  const { parentId, order } = placed ?? later;
  const synopsis = joinSynopses(base.synopsis, later.synopsis, earlier.synopsis);
  return { ...mergeFields(base, later, earlier), parentId, order, title, autoTitle, synopsis };
}

export function joinSynopses(...texts: readonly (string | undefined)[]): string | undefined {
  const [base = [], ours = [], theirs = []] = texts.map((text) => text?.split("\n\n"));
  return joinParts({ base, ours, theirs }).join("\n\n") || undefined;
}

/**
 * Who goes on with a scene does not know that it was thrown away elsewhere. One that is only as it was before has nothing new to
 * it, whatever its time: the clock there may be wrong.
 */
function isEditedAfterDeletion(deleted: BinderNode, alive: BinderNode): boolean {
  if (!isDeleted(deleted) || isDeleted(alive)) return false;
  const isNews = alive.rev > deleted.rev || !sameNodeContent({ ...alive, deletedAt: deleted.deletedAt }, deleted);
  return isNews && alive.updatedAt > deleted.updatedAt;
}

/** Word counts and automatic titles come from the text, so they make no difference. */
function sameNodeContent(a: BinderNode, b: BinderNode): boolean {
  return PLACE_FIELDS.every((field) => a[field] === b[field]) && hasSameInfo(a, b);
}

const PLACE_FIELDS = ["title", "parentId", "order", "deletedAt"] as const;
