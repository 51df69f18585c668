import type { Binder, BinderNode } from "../binder/binderNode";
import type { ProjectManifest } from "../store/records";
import { compareRecency } from "./compareRecency";
import { sameNodeContent } from "./mergeManifests";

/**
 * What two outlines came from, as far as they tell: each node that neither has changed since then, and one that is not later than
 * those was changed in the other alone. Of a synopsis that both have written nobody knows the past, so both texts count as new.
 */
export function commonPast(ours: ProjectManifest, theirs: ProjectManifest): Binder {
  const there = new Map(theirs.binder.map((node) => [node.id, node]));
  const isKept = (node: BinderNode) => {
    const other = there.get(node.id);
    return other?.rev === node.rev && other.updatedAt === node.updatedAt && sameNodeContent(node, other);
  };
  const times = ours.binder.flatMap((node) => (isKept(node) ? node.updatedAt : []));
  /** By the clock that saved this outline: where that is behind, only what it knows as past can tell. */
  const partedAt = ({ updatedAt }: ProjectManifest) =>
    times.reduce((latest, time) => (time > latest && time <= updatedAt ? time : latest), "");
  const [oursPartedAt, theirsPartedAt] = [partedAt(ours), partedAt(theirs)];
  return ours.binder.flatMap((node) => {
    const other = there.get(node.id);
    if (!other || isKept(node)) return other ?? [];
    const [later, earlier] = compareRecency(node, other) > 0 ? [node, other] : [other, node];
    const isLater = earlier.updatedAt > (earlier === node ? oursPartedAt : theirsPartedAt);
    const isNew = node.rev === other.rev || isLater || !later.synopsis;
    return isNew ? { ...earlier, synopsis: undefined, rev: earlier.rev - 1 } : earlier;
  });
}
