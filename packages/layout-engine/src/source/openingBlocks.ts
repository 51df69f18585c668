import { parseBlockId } from "./blockId";
import type { ManuscriptBlock } from "./manuscriptSource";

/** The first block of each scene. */
export function openingBlocks(blocks: readonly ManuscriptBlock[]): ReadonlyMap<string, ManuscriptBlock> {
  const openings = new Map<string, ManuscriptBlock>();
  for (const block of blocks) {
    const sceneId = parseBlockId(block.id)?.nodeId;
    if (sceneId !== undefined && !openings.has(sceneId)) openings.set(sceneId, block);
  }
  return openings;
}

/** Without the blank lines that the author keeps above it. */
export function writtenOpenings(blocks: readonly ManuscriptBlock[]): ReadonlyMap<string, ManuscriptBlock> {
  return openingBlocks(blocks.filter(({ type, text = [] }) => type === "sceneBreak" || text.length > 0));
}
