import { nearSearch } from "../text/nearSearch";
import { beginsPage } from "./blockCss";
import { endsBlock, type Flow, type FlowPlace, type FlowSlot, placeAfter, START } from "./flow";
import { type FlowFrame, type FlowPlan, holdsAlike, sizeOfSlot } from "./flowPlan";
import { sameBlock } from "./prepareBlocks";
import type { PreparedBlock } from "./preparedBlock";
import { sameEnds } from "./sameEnds";

/**
 * Finds what an earlier flow held where the text stands at a place now, in a frame of the same size. The places are asked
 * for in their order.
 */
export function earlierSlots(
  earlier: Flow,
  blocks: readonly PreparedBlock[],
  start: KeptStart,
): (place: FlowPlace, frame: FlowFrame) => FlowSlot | undefined {
  const change = changeBetween(earlier.blocks, blocks);
  let [index, place] = [start.slots.length, start.place];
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

export interface KeptStart {
  readonly slots: readonly FlowSlot[];
  /** Where the text goes on. */
  readonly place: FlowPlace;
}

/**
 * What surely stays of an earlier flow, found without a look at each of its pages: `start` is all that ends well before the
 * change. Behind it, once a page from the block `restFrom` on is as it was and where it was, so are all that follow.
 */
export function keptEnds(earlier: Flow | undefined, blocks: readonly PreparedBlock[], plan: FlowPlan) {
  const nothing = { start: { slots: [], place: START }, restFrom: Number.POSITIVE_INFINITY };
  if (earlier?.plan !== plan) return nothing;
  const { head, tail } = sameEnds(earlier.blocks, blocks);
  const restFrom = reachesEnd(earlier) ? blocks.length - tail : Number.POSITIVE_INFINITY;
  let last = head - 1 - LAST_PAGE_LINES;
  while (blocks[last]?.style.keepWithNext) last--;
  const indexIn = (slot: FlowSlot) => slot.findIndex(({ block }) => block === blocks[last]);
  const index = last < 0 ? -1 : searchSlots(earlier.slots, (slot) => indexIn(slot) >= 0);
  const slot = earlier.slots[index];
  if (!slot?.[0]) return { ...nothing, restFrom };
  const place = { block: last - indexIn(slot), offset: slot[0].start };
  return { start: { slots: earlier.slots.slice(0, index), place }, restFrom };
}

/** Not one that was overtaken on its way. */
function reachesEnd({ blocks, slots }: Flow): boolean {
  const last = slots.at(-1)?.at(-1);
  return last !== undefined && last.block === blocks.at(-1) && endsBlock(last);
}

const searchSlots = nearSearch();

/** What the author changed between two versions of the text: some blocks in a row. Any letter may move all lines of its block. */
function changeBetween(before: readonly PreparedBlock[], blocks: readonly PreparedBlock[]) {
  const { head, tail } = sameEnds(before, blocks, sameBlock);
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
