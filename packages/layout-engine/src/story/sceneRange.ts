import { parseBlockId } from "../source/blockId";

/** Blocks of one scene that follow each other, both ends included. */
export interface SceneRange {
  readonly nodeId: string;
  readonly from: number;
  readonly to: number;
}

/** The stretches of scenes that hold these blocks, with the empty paragraphs between them. */
export function rangesOfBlocks(blockIds: readonly string[]): readonly SceneRange[] {
  const ranges: SceneRange[] = [];
  for (const id of blockIds) {
    const place = parseBlockId(id);
    if (!place) continue;
    const { nodeId, index } = place;
    const last = ranges.at(-1);
    if (last?.nodeId === nodeId && index >= last.from) {
      ranges[ranges.length - 1] = { ...last, to: Math.max(last.to, index) };
    } else ranges.push({ nodeId, from: index, to: index });
  }
  return ranges;
}
