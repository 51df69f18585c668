import { joinChanges } from "./joinChanges";
import { missingBlocks } from "./missingBlocks";
import type { SceneContent } from "./sceneContent";

/**
 * One text with what two hands have made of the same one. null when they wrote in one place, where nobody can tell what
 * follows what, or when anything that stands in `ours` would be gone.
 */
export function mergeContents(base: SceneContent, ours: SceneContent, theirs: SceneContent): SceneContent | null {
  const both = joinContents(base, ours, theirs);
  return both && missingBlocks(both, ours).length === 0 ? both : null;
}

/** The same for two who are known to have started from `base`: what one of them took out is meant to be gone. */
export function joinContents(base: SceneContent, ours: SceneContent, theirs: SceneContent): SceneContent | null {
  const sides = { base: base.content, ours: ours.content, theirs: theirs.content };
  const content = joinChanges(sides, () => null);
  return content && { ...base, content };
}
