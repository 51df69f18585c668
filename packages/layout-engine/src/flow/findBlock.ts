import { nearSearch } from "../text/nearSearch";
import type { PreparedBlock } from "./preparedBlock";

const search = nearSearch();

export function indexOfBlock(blocks: readonly PreparedBlock[], blockId: string): number {
  return search(blocks, ({ id }) => id === blockId);
}

export function findBlock(blocks: readonly PreparedBlock[], blockId: string): PreparedBlock | undefined {
  return blocks[indexOfBlock(blocks, blockId)];
}
