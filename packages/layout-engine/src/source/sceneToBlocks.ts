import { type BlockType, isSame, nodesIn, type SceneContent, type SceneNode, topLevelNodes } from "@marlevo/core";
import { blockIdOf } from "./blockId";
import type { ManuscriptBlock } from "./manuscriptSource";
import { toInlines } from "./toInlines";

/** The blocks of one scene. Empty paragraphs are left out, but for the one in which the author is writing. */
export function sceneToBlocks(content: SceneContent, nodeId: string, keepEmpty?: number): readonly ManuscriptBlock[] {
  return topLevelNodes(content).flatMap((node, index) => {
    const block = toBlock(node, blockIdOf({ nodeId, index }), index === keepEmpty);
    return block ? sameAsBefore(node, block) : [];
  });
}

/** An unchanged node gives the very same block at each key, so the pages needn't prepare or draw it again. */
function sameAsBefore(node: SceneNode, block: ManuscriptBlock): ManuscriptBlock {
  const known = blocksOfNodes.get(node);
  if (known && isSame(known, block)) return known;
  blocksOfNodes.set(node, block);
  return block;
}

const blocksOfNodes = new WeakMap<SceneNode, ManuscriptBlock>();

function toBlock(node: SceneNode, id: string, keepEmpty: boolean): ManuscriptBlock | null {
  const { layoutStyle, keepBlank } = node?.attrs ?? {};
  const style = typeof layoutStyle === "string" && layoutStyle !== "" ? { styleId: layoutStyle } : null;
  if (node?.type === "sceneBreak") return { id, type: "sceneBreak", ...style };
  const text = toInlines(nodesIn(node));
  if (text.some((run) => /\S/.test(run.text))) return { id, type: typeOf(node), text, ...style };
  return keepEmpty || keepBlank === true || style ? { id, type: "paragraph", text: [], ...style } : null;
}

function typeOf({ type }: SceneNode): BlockType {
  return OWN_TYPES.find((own) => own === type) ?? "paragraph";
}

/** Older scenes still hold dialogue as a kind of block. */
const OWN_TYPES = ["chapterTitle", "subtitle", "epigraph", "dialogue"] as const;
