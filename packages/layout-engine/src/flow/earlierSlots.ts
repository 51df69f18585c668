import type { SizeMm } from "@marlevo/core";
import { type Flow, type FlowPlace, type FlowSlot, placeAfter, START } from "./flow";
import { isSameSize, sizeOfSlot } from "./flowPlan";
import { sameBlock } from "./prepareBlocks";
import type { PreparedBlock } from "./preparedBlock";

/**
 * Finds what an earlier flow held where the text stands at a place now, in a frame of the same size.
 * What follows moves the end of a page too: a line goes over to keep the next one company. So the page behind it must
 * hold the same text as well.
 */
export function earlierSlots(
  earlier: Flow,
  blocks: readonly PreparedBlock[],
): (place: FlowPlace, frame: SizeMm) => FlowSlot | undefined {
  const before = earlier.blocks;
  const shortest = Math.min(before.length, blocks.length);
  const isSameAt = (index: number, indexNow: number) => {
    const [old, now] = [before[index], blocks[indexNow]];
    return old !== undefined && now !== undefined && sameBlock(old, now);
  };
  let tail = 0;
  while (tail < shortest && isSameAt(before.length - 1 - tail, blocks.length - 1 - tail)) tail++;
  let head = 0;
  while (head < shortest - tail && isSameAt(head, head)) head++;

  const known = new Map<string, { readonly slot: FlowSlot; readonly frame: SizeMm }>();
  const moved = blocks.length - before.length;
  const slots = placesOf(earlier);
  for (const [index, { place, slot, frame }] of slots.entries()) {
    const next = slots[index + 1];
    const lastBlock = next ? next.place.block + next.slot.length - 1 : before.length;
    const isTail = place.block >= before.length - tail;
    if (!isTail && lastBlock >= head) continue;
    const block = place.block + (isTail ? moved : 0);
    known.set(keyOf({ ...place, block }), { slot: renewed(slot, blocks, block), frame });
  }
  return (place, frame) => {
    const found = known.get(keyOf(place));
    return found && isSameSize(found.frame, frame) ? found.slot : undefined;
  };
}

/** The slots that hold text, and where each begins. */
function placesOf({ slots, plan }: Flow) {
  let next = START;
  return slots.flatMap((slot, index) => {
    if (slot.length === 0) return [];
    const place = next;
    next = placeAfter(place, slot);
    return [{ place, slot, frame: sizeOfSlot(plan, index) }];
  });
}

function keyOf({ block, offset }: FlowPlace): string {
  return `${block}:${offset}`;
}

/** The very same slot, unless its blocks have other ids by now. */
function renewed(slot: FlowSlot, blocks: readonly PreparedBlock[], from: number): FlowSlot {
  if (slot.every(({ block }, index) => block === blocks[from + index])) return slot;
  return slot.map((slice, index) => ({ ...slice, block: blocks[from + index] ?? slice.block }));
}
