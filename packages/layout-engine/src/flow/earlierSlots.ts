import { beginsPage } from "./blockCss";
import { type Flow, type FlowPlace, type FlowSlot, placeAfter, START } from "./flow";
import { type FlowFrame, holdsAlike, sizeOfSlot } from "./flowPlan";
import { sameBlock } from "./prepareBlocks";
import type { PreparedBlock } from "./preparedBlock";

/**
 * Finds what an earlier flow held where the text stands at a place now, in a frame of the same size. The places are asked
 * for in their order.
 */
export function earlierSlots(
  earlier: Flow,
  blocks: readonly PreparedBlock[],
): (place: FlowPlace, frame: FlowFrame) => FlowSlot | undefined {
  const change = changeBetween(earlier.blocks, blocks);
  let [index, place] = [0, START];
  return (wanted, frame) => {
    for (; index < earlier.slots.length; index++) {
      const slot = earlier.slots[index] ?? [];
      const next = placeAfter(place, slot);
      const placeNow = change.placeBehind(place) ?? change.placeBefore(place);
      if (slot.length > 0 && placeNow && !isBefore(placeNow, wanted)) {
        const isKept =
          !isBefore(wanted, placeNow) &&
          holdsAlike(sizeOfSlot(earlier.plan, index), frame) &&
          (change.placeBehind(place) || change.leavesEnd(next));
        return isKept ? renewed(slot, blocks, placeNow.block) : undefined;
      }
      place = next;
    }
    return undefined;
  };
}

/** A chapter has at least so many lines on its last page. */
export const LAST_PAGE_LINES = 4;

/** What the author changed between two versions of the text: some blocks in a row. Any letter may move all lines of its block. */
function changeBetween(before: readonly PreparedBlock[], blocks: readonly PreparedBlock[]) {
  const shortest = Math.min(before.length, blocks.length);
  const isSameAt = (index: number, indexNow: number) => {
    const [old, now] = [before[index], blocks[indexNow]];
    return old !== undefined && now !== undefined && sameBlock(old, now);
  };
  let tail = 0;
  while (tail < shortest && isSameAt(before.length - 1 - tail, blocks.length - 1 - tail)) tail++;
  let head = 0;
  while (head < shortest - tail && isSameAt(head, head)) head++;

  const opensPage = (all: readonly PreparedBlock[], index: number) =>
    !all[index] || beginsPage(all[index].style) || Boolean(all[index - 1]?.style.pageBreakAfter);
  const openAlike = (index: number) => index <= head && opensPage(before, index) && opensPage(blocks, index);

  return {
    /** Where a place is now that has only unchanged text behind it. */
    placeBehind({ block, offset }: FlowPlace): FlowPlace | null {
      return block >= before.length - tail ? { block: block + blocks.length - before.length, offset } : null;
    },
    /** Where a place is now that has only unchanged text before it. */
    placeBefore(place: FlowPlace): FlowPlace | null {
      return place.block < head || (place.block === head && place.offset === 0) ? place : null;
    },
    /**
     * Whether a page still ends before a place. What follows moves its end too: a title goes over to stay with its text, and
     * so do the last lines of a chapter, which may be as many paragraphs.
     */
    leavesEnd({ block, offset }: FlowPlace): boolean {
      if (offset === 0 && openAlike(block)) return true;
      let next = block;
      while (before[next]?.style.keepWithNext) next++;
      const following = Array.from({ length: LAST_PAGE_LINES }, (_, ahead) => next + 1 + ahead);
      const chapterEnd = following.find((index) => opensPage(before, index) || opensPage(blocks, index));
      return next < head && (chapterEnd === undefined || openAlike(chapterEnd));
    },
  };
}

function isBefore(a: FlowPlace, b: FlowPlace): boolean {
  return a.block < b.block || (a.block === b.block && a.offset < b.offset);
}

/** The very same slot, unless its blocks are others by now. */
function renewed(slot: FlowSlot, blocks: readonly PreparedBlock[], from: number): FlowSlot {
  if (slot.every(({ block }, index) => block === blocks[from + index])) return slot;
  return slot.map((slice, index) => ({ ...slice, block: blocks[from + index] ?? slice.block }));
}
