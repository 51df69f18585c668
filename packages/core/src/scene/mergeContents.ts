import { isSame } from "../record/isSame";
import { joinChanges, type Stretch } from "./joinChanges";
import { missingBlocks } from "./missingBlocks";
import type { SceneContent, SceneNode } from "./sceneContent";

/**
 * One text with what two hands have made of the same one. null when they wrote in one place, where nobody can tell what
 * follows what, or when anything that stands in `ours` would be gone. When `theirs` is known to be older, what both have
 * added in one place stands in that order.
 */
export function mergeContents(
  base: SceneContent,
  ours: SceneContent,
  theirs: SceneContent,
  isTheirsOlder = false,
): SceneContent | null {
  const both = joinContents(base, ours, theirs, isTheirsOlder ? inTurn : undefined);
  return both && missingBlocks(both, ours).length === 0 ? both : null;
}

/** The same for two who are known to have started from `base`: what one of them took out is meant to be gone. */
export function joinContents(
  base: SceneContent,
  ours: SceneContent,
  theirs: SceneContent,
  settle: (stretch: Stretch<SceneNode>) => readonly SceneNode[] | null = () => null,
): SceneContent | null {
  const content = joinChanges({ base: base.content, ours: ours.content, theirs: theirs.content }, settle);
  return content && { ...base, content };
}

function inTurn({ base, ours, theirs }: Stretch<SceneNode>): readonly SceneNode[] | null {
  const isAdded = [ours, theirs].every((side) => isSame(side.slice(0, base.length), base));
  return isAdded ? [...theirs, ...ours.slice(base.length)] : null;
}
