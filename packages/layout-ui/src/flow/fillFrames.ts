import type { SizeMm } from "@marlevo/core";
import {
  beginsBlock,
  beginsPage,
  endsBlock,
  type FillFrames,
  type Flow,
  type FlowOffset,
  type FlowPlace,
  type FlowSlice,
  type FlowSlot,
  leastLines,
  MM_PER_PT,
  type PreparedBlock,
  sizeOfSlot,
} from "@marlevo/layout-engine";
import type { FrameToFill } from "./chosenLines";
import { fillColumns } from "./fillColumns";

/** Has the engine itself fill the frames, and gives it only as much text as they need. */
export function fillFrames(
  blocks: readonly PreparedBlock[],
  from: FlowPlace,
  frame: FrameToFill,
  count: number,
): readonly FlowSlot[] {
  for (let wanted = count; ; wanted *= 2) {
    const { slices, isEnd } = textFor(wanted, blocks, from, frame);
    const slots = fillColumns(slices, frame);
    if (frame.goesOn && partsTitle(slots[0])) return [LEFT_EMPTY];
    const done = isEnd ? slots : slots.slice(0, followedSlots(slots));
    if (done.length > 0) return done.slice(0, count);
  }
}

const LEFT_EMPTY: FlowSlot = [];

/** Above a picture there may be room for half a title. */
function partsTitle([first, next]: FlowSlot = []): boolean {
  return (
    first !== undefined && !next && Boolean(first.block.style.keepWithNext) && beginsBlock(first) && !endsBlock(first)
  );
}

/** The same while the author writes on the pages, and sees these. */
export function fillFramesAsShown({ plan, slots }: Flow): FillFrames {
  return (blocks, from, frame, count, slot) => {
    const before = slots.slice(slot, slot + count + 1);
    const shown = before.filter((_, index) => sizeOfSlot(plan, slot + index).width === frame.width).flat();
    return fillFrames(blocks, from, { ...frame, shown }, count);
  };
}

/** What follows a page decides where it ends. These are more letters than the lines that keep each other company. */
const DECIDING_LETTERS = 1000;

function followedSlots(slots: readonly FlowSlot[]): number {
  let letters = 0;
  return (
    slots.findLastIndex((slot) => {
      if (letters >= DECIDING_LETTERS) return true;
      letters += slot.reduce((sum, { start, end }) => sum + end - start, 0);
      return false;
    }) + 1
  );
}

/**
 * Text for so many frames and some lines behind them. When it needn't be the whole book it ends before the next block that
 * begins a page anyway.
 */
function textFor(count: number, blocks: readonly PreparedBlock[], { block: first, offset }: FlowPlace, frame: SizeMm) {
  const slices: FlowSlice[] = [];
  let leftMm = (count + 0.5) * frame.height;
  for (let index = first; index < blocks.length; index++) {
    const block = blocks[index] as PreparedBlock;
    const { fontSize = 10.5, lineHeight = fontSize * 1.2 } = block.style;
    const start = slices.length === 0 ? offset : (0 as FlowOffset);
    if (slices.length > 0 && Number.isFinite(count) && beginsPage(block.style)) return { slices, isEnd: true };
    if (leftMm <= 0) return { slices, isEnd: false };
    const letterMm = leastLines(1, block.style, frame.width) * lineHeight * MM_PER_PT;
    const end = Math.min(block.text.length, start + Math.ceil(leftMm / letterMm)) as FlowOffset;
    leftMm -= Math.max(lineHeight * MM_PER_PT, (end - start) * letterMm);
    slices.push({ block, start, end });
    if (end < block.text.length) return { slices, isEnd: false };
  }
  return { slices, isEnd: true };
}
