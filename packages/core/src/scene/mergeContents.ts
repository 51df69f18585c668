import { isSame } from "../record/isSame";
import { joinChanges, type Stretch } from "./joinChanges";
import { missingBlocks } from "./missingBlocks";
import type { SceneContent, SceneNode } from "./sceneContent";
import { withoutDefaults } from "./withoutDefaults";

/**
 * One text with what two hands have made of the same one. null when they wrote in one place, where nobody can tell what
 * follows what, or when anything that stands in `ours` would be gone.
 * When `theirs` is known to have been made from `base` before `ours`, what was added here stands after what is new there,
 * and what is gone there is meant to be gone.
 */
export function mergeContents(
  base: SceneContent,
  ours: SceneContent,
  theirs: SceneContent,
  isTheirsFirst = false,
): SceneContent | null {
  if (isTheirsFirst) return joinContents(base, ours, theirs, inTurn);
  const both = joinContents(base, ours, theirs);
  return both && missingBlocks(both, ours).length === 0 ? both : null;
}

/** The same for two who are known to have started from `base`: what one of them took out is meant to be gone. */
export function joinContents(
  base: SceneContent,
  ours: SceneContent,
  theirs: SceneContent,
  settle: (stretch: Stretch<SceneNode>) => readonly SceneNode[] | null = () => null,
): SceneContent | null {
  const blocksOf = (text: SceneContent) => withoutDefaults(text).content;
  const content = joinChanges({ base: blocksOf(base), ours: blocksOf(ours), theirs: blocksOf(theirs) }, settle);
  return content && { ...base, content };
}

function inTurn({ base, ours, theirs }: Stretch<SceneNode>): readonly SceneNode[] | null {
  const hasOnlyAdded = isSame(ours.slice(0, base.length), base);
  return hasOnlyAdded ? [...theirs, ...ours.slice(base.length)] : null;
}
