import type { LettersAround } from "@marlevo/core";
import { findBlock } from "../flow/findBlock";
import { endsBlock, type Flow, type FlowSlice } from "../flow/flow";
import type { PreparedBlock } from "../flow/preparedBlock";
import { NO_WIDTH, SOFT_HYPHEN } from "../flow/softHyphenate";
import { parseBlockId } from "../source/blockId";
import { nearSearch } from "./nearSearch";
import type { FlowOffset, LetterOffset } from "./textOffset";

/** A place in the book's text, as the author counts it. */
export interface StoryCaret {
  readonly blockId: string;
  readonly offset: LetterOffset;
  /** Between the two halves of a parted word: whether it stands before the second one rather than behind the hyphen. */
  readonly startsLine?: boolean;
  /** Between two lines with nothing in the gap, as behind a dash: whether it stands at the end of the first one. */
  readonly endsLine?: boolean;
  /** What it is known by when the scene has another text by then. */
  readonly around?: LettersAround;
}

/** What only the flowing text holds: the signs where its words may part. */
export const isParting = (sign: string | undefined) => sign === SOFT_HYPHEN || sign === NO_WIDTH;

export function toPlain(text: string, offset: FlowOffset): LetterOffset {
  const added = text.slice(0, offset).split("").filter(isParting).length;
  return (Math.min(offset, text.length) - added) as LetterOffset;
}

/** The first place that has so many letters before it. */
export function fromPlain(text: string, letters: LetterOffset): FlowOffset {
  let offset = 0;
  for (let left: number = letters; left > 0 && offset < text.length; offset++) {
    if (!isParting(text[offset])) left--;
  }
  return offset as FlowOffset;
}

/** Where a caret stands in the text of its block on the pages. */
export function flowPlaceOf(text: string, { offset, startsLine }: StoryCaret): FlowOffset {
  const place = fromPlain(text, offset);
  return startsLine && isParting(text[place]) ? ((place + 1) as FlowOffset) : place;
}

/** The slot and the slice that show a caret. Between two pages it belongs to the second one. */
export function locateCaret(
  { blocks, slots }: Flow,
  caret: StoryCaret,
): { readonly slot: number; readonly slice: FlowSlice } | null {
  const block = findBlock(blocks, caret.blockId);
  if (!block) return null;
  const place = flowPlaceOf(block.text, caret);
  const shows = (slice: FlowSlice) =>
    slice.block === block &&
    (caret.endsLine
      ? slice.start < place && place <= slice.end
      : slice.start <= place && (place < slice.end || endsBlock(slice)));
  const slot = searchSlots(slots, (slices) => slices.some(shows));
  const slice = slots[slot]?.find(shows);
  return slice ? { slot, slice } : null;
}

const searchSlots = nearSearch();

/** The pages leave out empty paragraphs. A caret in one of them is shown at the end of the text before, or at the start of the next. */
export function resolveCaret(blocks: readonly PreparedBlock[], caret: StoryCaret): StoryCaret | null {
  if (findBlock(blocks, caret.blockId)) return caret;
  const wanted = parseBlockId(caret.blockId);
  if (!wanted) return null;
  const isBefore = (block: PreparedBlock) => {
    const place = parseBlockId(block.id);
    return place?.nodeId === wanted.nodeId ? place.index < wanted.index : null;
  };
  const before = blocks.findLast((block) => isBefore(block) === true);
  if (before) return { blockId: before.id, offset: toPlain(before.text, before.text.length as FlowOffset) };
  const after = blocks.find((block) => isBefore(block) === false);
  return after ? { blockId: after.id, offset: 0 as LetterOffset } : null;
}
