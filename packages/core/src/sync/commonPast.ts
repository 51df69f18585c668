import type { Binder, BinderNode } from "../binder/binderNode";
import { compareRecency } from "./compareRecency";
import { sameNodeContent } from "./mergeManifests";

/**
 * What two outlines came from, as far as they tell: each node that neither has changed since then, and one that is not later than
 * those was changed in the other alone. Of a synopsis that both have written nobody knows the past, so both texts count as new.
 */
export function commonPast(ours: Binder, theirs: Binder): Binder {
  const there = new Map(theirs.map((node) => [node.id, node]));
  const isKept = (node: BinderNode) => {
    const other = there.get(node.id);
    return other?.rev === node.rev && other.updatedAt === node.updatedAt && sameNodeContent(node, other);
  };
  const partedAt = ours.reduce(
    (latest, node) => (isKept(node) && node.updatedAt > latest ? node.updatedAt : latest),
    "",
  );
  return ours.flatMap((node) => {
    const other = there.get(node.id);
    if (!other || isKept(node)) return other ?? [];
    const earlier = compareRecency(node, other) > 0 ? other : node;
    const isNew = node.rev === other.rev || earlier.updatedAt > partedAt;
    return isNew ? { ...earlier, synopsis: undefined, rev: earlier.rev - 1 } : earlier;
  });
}
