import { printedScene, type SceneNode } from "@marlevo/core";
import { blockIdOf, parseBlockId } from "../source/blockId";
import type { ManuscriptBlock, ManuscriptSource } from "../source/manuscriptSource";
import { sceneToBlocks } from "../source/sceneToBlocks";
import type { SceneRange } from "./sceneRange";

/** A stretch of a scene as the author is changing it on the pages. */
export interface LiveEdit extends SceneRange {
  /** What stands there now. */
  readonly nodes: readonly SceneNode[];
  /** The place among them of an empty paragraph to show all the same: the caret is in it. */
  readonly keepEmpty?: number;
}

/** The book as it will read once the edits are saved, down to the ids of its blocks. */
export function applyLiveNodes(source: ManuscriptSource, edits: readonly LiveEdit[]): ManuscriptSource {
  if (edits.length === 0) return source;
  // From the last to the first, so that no edit moves the range of another.
  const blocks = edits
    .toSorted((a, b) => b.from - a.from)
    .reduce((before, edit) => applyEdit(before, edit, source.sceneNames?.[edit.nodeId]), source.blocks);
  return { ...source, blocks };
}

type Blocks = readonly ManuscriptBlock[];

function applyEdit(blocks: Blocks, { nodeId, from, to, nodes, keepEmpty }: LiveEdit, sceneName = ""): Blocks {
  const sceneId = `${nodeId}#`;
  const isOfScene = ({ id }: ManuscriptBlock) => id.startsWith(sceneId); // asked of the whole book at each key
  const start = blocks.findIndex(isOfScene);
  if (start < 0) return blocks;
  const scene = blocks.slice(start, blocks.findLastIndex(isOfScene) + 1);
  const printed = printedScene({ type: "doc", content: nodes }, from === 0 ? sceneName : "", keepEmpty);
  const written = sceneToBlocks(printed, nodeId, keepEmpty, from);
  const gain = Math.max(1, nodes.length) - (to - from + 1); // a scene keeps an empty paragraph where all was deleted
  return blocks.toSpliced(
    start,
    scene.length,
    ...scene.filter((block) => indexOf(block) < from),
    ...written,
    ...scene.filter((block) => indexOf(block) > to).map((block) => moved(block, gain)),
  );
}

function indexOf({ id }: ManuscriptBlock): number {
  return parseBlockId(id)?.index ?? 0;
}

function moved(block: ManuscriptBlock, by: number): ManuscriptBlock {
  const place = parseBlockId(block.id);
  return place && by !== 0 ? { ...block, id: blockIdOf({ ...place, index: place.index + by }) } : block;
}
