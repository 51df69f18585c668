import type { SceneContent, SceneNode } from "./sceneContent";

/** What makes one text out of another: from one place on, these blocks stand where so many others stood. */
export interface BlocksChange {
  readonly from: number;
  readonly removed: number;
  readonly blocks: readonly SceneNode[];
}

/**
 * One stretch, from the first difference to the last. Unchanged blocks are told by identity, so a whole novel costs next to
 * nothing; texts that were read apart need a closer look.
 */
export function changedBlocks(before: SceneContent, after: SceneContent, isEqual = Object.is): BlocksChange {
  const [old, now] = [before.content, after.content];
  const shorter = Math.min(old.length, now.length);
  let from = 0;
  while (from < shorter && isEqual(old[from], now[from])) from++;
  let kept = 0; // at the end
  while (kept < shorter - from && isEqual(old.at(-1 - kept), now.at(-1 - kept))) kept++;
  return { from, removed: old.length - kept - from, blocks: now.slice(from, now.length - kept) };
}

/** null when the text has no such place, so it is not the one that the change was made to. */
export function withChangedBlocks(content: SceneContent, change: BlocksChange): SceneContent | null {
  const { from, removed, blocks } = change;
  if (![from, removed].every((number) => Number.isInteger(number) && number >= 0)) return null;
  if (!Array.isArray(blocks) || !(from + removed <= content.content?.length)) return null;
  return { ...content, content: content.content.toSpliced(from, removed, ...blocks) };
}
