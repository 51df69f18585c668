import { isSame } from "../record/isSame";
import { changedBlocks, withChangedBlocks } from "./changedBlocks";
import { missingBlocks } from "./missingBlocks";
import type { SceneContent } from "./sceneContent";

/**
 * One text with what two hands have made of the same one. null when they wrote in one place, where nobody can tell what
 * follows what, or when anything that stands in `ours` would be gone.
 */
export function mergeContents(base: SceneContent, ours: SceneContent, theirs: SceneContent): SceneContent | null {
  const [here, there] = [changedBlocks(base, ours, isSame), changedBlocks(base, theirs, isSame)];
  const [first, second] = here.from <= there.from ? [here, there] : [there, here];
  const gap = second.from - first.from - first.removed;
  const isApart = gap > 0 || (gap === 0 && first.removed > 0 && second.removed > 0);
  const merged = isApart ? withChangedBlocks(base, second) : null;
  const both = merged && withChangedBlocks(merged, first);
  return both && missingBlocks(both, ours).length === 0 ? both : null;
}
