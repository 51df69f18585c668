import {
  type Flow,
  type FlowOffset,
  indexOfBlock,
  type PreparedBlock,
  type StoryCaret,
  toPlain,
} from "@marlevo/layout-engine";
import { isWritable } from "./linesOf";

/**
 * Where Left and Right lead from the edge of a paragraph: to the next one that the pages show, in the next scene too.
 * null inside a paragraph, and at the ends of the book.
 */
export function stepByBlock({ blocks }: Flow, { blockId, offset }: StoryCaret, way: -1 | 1): StoryCaret | null {
  const index = indexOfBlock(blocks, blockId);
  const block = blocks[index];
  if (!block || offset !== (way > 0 ? lengthOf(block) : 0)) return null;
  const next = way > 0 ? blocks.slice(index + 1).find(isWritable) : blocks.slice(0, index).findLast(isWritable);
  return next ? { blockId: next.id, offset: way > 0 ? toPlain("", 0 as FlowOffset) : lengthOf(next) } : null;
}

function lengthOf({ text }: PreparedBlock) {
  return toPlain(text, text.length as FlowOffset);
}
