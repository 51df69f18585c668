import { cleanGoal } from "../goals/goals";
import { isLoreKind } from "../lore/bibleTemplates";
import { type BookColor, isBookColor } from "../record/bookColor";
import { touch } from "../record/entityMeta";
import { cleanLine, cutTo } from "../text/cleanLine";
import { indexOf } from "./binderIndex";
import type { Binder, BinderNode } from "./binderNode";
import { ancestorsOf, findNode } from "./lookups";
import { replaceNode } from "./replaceNode";
import { normalizeTags } from "./tags";

/** What the author notes down about a scene or a folder, as typed. A field that is absent stays; one that comes to nothing is removed. */
export interface NodeInfoPatch {
  readonly synopsis?: string;
  readonly status?: string;
  readonly tags?: readonly string[];
  readonly goal?: string | number | null;
  readonly loreKind?: string | null;
  readonly image?: string | null;
  readonly color?: string | null;
}

export const MAX_SYNOPSIS = 1000;
const MAX_STATUS = 30;

/** The extra kinds are the project's own lore categories. A patch that changes nothing gives the same list back. */
export function setNodeInfo(
  binder: Binder,
  id: string,
  patch: NodeInfoPatch,
  now = new Date(),
  extraKinds: readonly string[] = [],
): Binder {
  const node = findNode(binder, id);
  const { synopsis, status, goal, loreKind, image, color } = patch;
  const tags = patch.tags && normalizeTags(patch.tags);
  const next: BinderNode = {
    ...node,
    ...(synopsis !== undefined && { synopsis: cleanSynopsis(synopsis, lengthFor(node)) || undefined }),
    ...(status !== undefined && { status: cleanStatus(status) || undefined }),
    ...(tags && { tags: tags.length > 0 ? tags : undefined }),
    ...(goal !== undefined && { goal: cleanGoal(goal) ?? undefined }),
    ...(loreKind !== undefined && { loreKind: isLoreKind(loreKind, extraKinds) ? loreKind : undefined }),
    ...(image !== undefined && { image: image || undefined }),
    ...(color !== undefined && { color: node.kind === "folder" && isBookColor(color) ? color : undefined }),
  };
  return hasSameInfo(node, next) ? binder : replaceNode(binder, touch(next, now));
}

export function hasSameInfo(a: BinderNode, b: BinderNode): boolean {
  const [tagsOfA, tagsOfB] = [a.tags ?? [], b.tags ?? []];
  return (
    PLAIN_FIELDS.every((field) => a[field] === b[field]) &&
    tagsOfA.length === tagsOfB.length &&
    tagsOfA.every((tag, i) => tag === tagsOfB[i])
  );
}

/** Paragraphs stay, with one empty line between them at most. */
export function cleanSynopsis(text: string, maxLength = MAX_SYNOPSIS): string {
  const lines = text.split(/\r\n?|\n/).map((line) => line.replace(/[ \t]+/g, " ").trim());
  const paragraphs = lines
    .join("\n")
    .replace(/\n{3,}/g, "\n\n")
    .trim();
  return cutTo(paragraphs, maxLength).trimEnd();
}

/** Two devices may have brought two synopses into one. It gets shorter by the author's hand, and never by its first edit. */
function lengthFor({ synopsis = "" }: BinderNode): number {
  return Math.max(MAX_SYNOPSIS, synopsis.length);
}

export function cleanStatus(status: string): string {
  return cleanLine(status, MAX_STATUS);
}

/** The colour of the book that a node belongs to: its own, or that of the nearest folder with one. */
export function bookColorOf(binder: Binder, id: string): BookColor | null {
  const node = indexOf(binder).nodes.get(id);
  if (!node) return null;
  return [node, ...ancestorsOf(binder, node)].find((each) => each.color)?.color ?? null;
}

const PLAIN_FIELDS = ["synopsis", "status", "goal", "loreKind", "image", "color"] as const;
