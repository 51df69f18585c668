import type { SizeMm } from "@marlevo/core";
import type { FlowOffset } from "../text/textOffset";
import { beginsPage } from "./blockCss";
import { type Flow, type FlowPlace, type FlowSlot, placeAfter, START } from "./flow";
import { isSameSize, sizeOfSlot } from "./flowPlan";
import { leastLines } from "./leastLines";
import { sameBlock, sameLetters } from "./prepareBlocks";
import type { PreparedBlock } from "./preparedBlock";

/**
 * Finds what an earlier flow held where the text stands at a place now, in a frame of the same size. The places are asked
 * for in their order.
 */
export function earlierSlots(
  earlier: Flow,
  blocks: readonly PreparedBlock[],
): (place: FlowPlace, frame: SizeMm) => FlowSlot | undefined {
  const change = changeBetween(earlier.blocks, blocks);
  let [index, place] = [0, START];
  return (wanted, frame) => {
    for (; index < earlier.slots.length; index++) {
      const slot = earlier.slots[index] ?? [];
      const next = placeAfter(place, slot);
      const placeNow = change.placeBehind(place) ?? change.placeBefore(place);
      if (slot.length > 0 && placeNow && !isBefore(placeNow, wanted)) {
        const size = sizeOfSlot(earlier.plan, index);
        const isKept =
          !isBefore(wanted, placeNow) &&
          isSameSize(size, frame) &&
          (change.placeBehind(place) || change.leavesEnd(next, Math.max(size.width, earlier.plan.rest.width)));
        return isKept ? renewed(slot, blocks, placeNow) : undefined;
      }
      place = next;
    }
    return undefined;
  };
}

/** What the author changed between two versions of the text: some blocks in a row, or some letters in a row of one block. */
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

  const moved = blocks.length - before.length;
  const [old, now] = [before[head], blocks[head]];
  const isOneBlock = moved === 0 && head + 1 + tail === before.length;
  const letters = isOneBlock && old && now ? sameLetters(old, now) : { atStart: 0, atEnd: 0 };
  const gain = isOneBlock && old && now ? now.text.length - old.text.length : 0;
  const opensPage = (all: readonly PreparedBlock[], index: number) =>
    Boolean((all[index] && beginsPage(all[index].style)) || all[index - 1]?.style.pageBreakAfter);

  return {
    /** Where a place is now that has only unchanged text behind it. */
    placeBehind({ block, offset }: FlowPlace): FlowPlace | null {
      if (block >= before.length - tail) return { block: block + moved, offset };
      const isInBlock = block === head && offset > 0 && offset + gain > 0;
      const isBehind = isInBlock && old && old.text.length - offset <= letters.atEnd;
      return isBehind ? { block, offset: (offset + gain) as FlowOffset } : null;
    },
    /** Where a place is now that has only unchanged text before it. */
    placeBefore(place: FlowPlace): FlowPlace | null {
      return place.block < head || (place.block === head && place.offset <= letters.atStart) ? place : null;
    },
    /**
     * Whether a page still ends before a place. What follows moves its end too: a line goes over to keep the next one
     * company, and a title to stay with its text.
     */
    leavesEnd(place: FlowPlace, widthMm: number): boolean {
      let { block, offset } = place;
      if (block <= head && offset === 0 && opensPage(before, block) && opensPage(blocks, block)) return true;
      for (; before[block]?.style.keepWithNext; block++) offset = START.offset;
      if (block !== head || !old) return block < head;
      const { orphans = 2, widows = 2, dropCapLines = 0, keepLinesTogether } = old.style;
      const lines = leastLines(letters.atStart - offset, old.style, widthMm);
      return !keepLinesTogether && lines > orphans + widows + dropCapLines + 1;
    },
  };
}

function isBefore(a: FlowPlace, b: FlowPlace): boolean {
  return a.block < b.block || (a.block === b.block && a.offset < b.offset);
}

/** The very same slot, unless its blocks are others by now. */
function renewed(slot: FlowSlot, blocks: readonly PreparedBlock[], { block: from, offset }: FlowPlace): FlowSlot {
  if (slot.every(({ block }, index) => block === blocks[from + index])) return slot;
  const gain = offset - (slot[0]?.start ?? 0);
  return slot.map(({ block, start, end }, index) => ({
    block: blocks[from + index] ?? block,
    start: (index === 0 ? start + gain : start) as FlowOffset,
    end: (index === 0 ? end + gain : end) as FlowOffset,
  }));
}
