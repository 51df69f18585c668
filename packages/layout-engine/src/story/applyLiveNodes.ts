import { printedScene, type SceneNode } from "@marlevo/core";
import type { ManuscriptBlock, ManuscriptSource } from "../source/manuscriptSource";
import { openPage } from "../source/openPages";
import { sceneToBlocks } from "../source/sceneToBlocks";
import { nearSearch } from "../text/nearSearch";

/** A scene as the author is changing it on the pages. */
export interface LiveEdit {
  readonly nodeId: string;
  /** All that stands there now. */
  readonly nodes: readonly SceneNode[];
  /** The place among them of an empty paragraph to show all the same: the caret is in it. */
  readonly keepEmpty?: number;
}

/** The book as it will read once the edits are saved, down to the ids of its blocks. */
export function applyLiveNodes(source: ManuscriptSource, edits: readonly LiveEdit[]): ManuscriptSource {
  if (edits.length === 0) return source;
  return { ...source, blocks: edits.reduce((before, edit) => applyEdit(before, edit, source), source.blocks) };
}

type Blocks = readonly ManuscriptBlock[];

function applyEdit(blocks: Blocks, { nodeId, nodes, keepEmpty }: LiveEdit, source: ManuscriptSource): Blocks {
  const { sceneNames = {}, pageOpeners = [] } = source;
  const sceneId = `${nodeId}#`;
  const isOfScene = (block: ManuscriptBlock | undefined) => block?.id.startsWith(sceneId) ?? false;
  let start = searchScene(blocks, isOfScene);
  if (start < 0) return blocks;
  let end = start + 1;
  while (isOfScene(blocks[start - 1])) start--;
  while (isOfScene(blocks[end])) end++;
  const printed = printedScene({ type: "doc", content: nodes }, sceneNames[nodeId] ?? "", keepEmpty);
  const [first, ...rest] = sceneToBlocks(printed, nodeId, keepEmpty);
  const opening = first && pageOpeners.includes(nodeId) ? openPage(first) : first;
  return blocks.toSpliced(start, end - start, ...(opening ? [opening, ...rest] : []));
}

const searchScene = nearSearch();
