import type { SceneNode } from "@marlevo/core";

/** A stretch of a scene that was edited on the pages of the book. It belongs to the caller and is kept up to date here. */
export interface DirtyRange {
  readonly nodeId: string;
  /** The first and the last of its blocks among those of the scene. */
  from: number;
  to: number;
  /** What stands there now. */
  readonly nodes: readonly SceneNode[];
  dirty: boolean;
}

export interface SaveRangesResult {
  readonly ok: boolean;
  readonly saved: number;
}

type Save = (nodeId: string, from: number, to: number, nodes: readonly SceneNode[]) => Promise<boolean>;

/** Writes the edited stretches back into their scenes. After a failure the same call goes on where it stopped. */
export async function saveDirtyRanges(ranges: readonly DirtyRange[], save: Save): Promise<SaveRangesResult> {
  const dirty = ranges.filter((range) => range.dirty);
  const scenes = new Set(dirty.map(({ nodeId }) => nodeId));
  // From the end of each scene to its start, so that the places of those still to come stay right.
  const inOrder = [...scenes].flatMap((id) =>
    dirty.filter(({ nodeId }) => nodeId === id).sort((a, b) => b.from - a.from),
  );
  let saved = 0;
  for (const range of inOrder) {
    if (!(await save(range.nodeId, range.from, range.to, range.nodes))) return { ok: false, saved };
    saved++;
    const oldTo = range.to;
    range.to = range.from + Math.max(1, range.nodes.length) - 1; // an emptied stretch leaves an empty paragraph
    range.dirty = false;
    for (const other of ranges) {
      if (other === range || other.nodeId !== range.nodeId || other.from <= oldTo) continue;
      other.from += range.to - oldTo;
      other.to += range.to - oldTo;
    }
  }
  return { ok: true, saved };
}
