import type { SizeMm } from "@marlevo/core";
import {
  beginsPage,
  type FillFrames,
  type FlowOffset,
  type FlowPlace,
  type FlowSlice,
  MM_PER_PT,
  type PreparedBlock,
} from "@marlevo/layout-engine";
import { fillColumns } from "./fillColumns";

/** Has the engine itself fill the frames, and gives it only as much text as they need. */
export const fillFrames: FillFrames = (blocks, from, frame, count) => {
  for (let wanted = count; ; wanted *= 2) {
    const { slices, isEnd } = textFor(wanted, blocks, from, frame);
    const slots = fillColumns(slices, frame);
    // What follows a page decides where it ends, so the last one counts only when nothing does.
    const done = isEnd ? slots : slots.slice(0, -1);
    if (done.length > 0) return done.slice(0, count);
  }
};

/** Letters are at least so wide, in parts of their size. */
const NARROW_EM = 0.35;

/**
 * Text for so many frames and the one behind them. When it needn't be the whole book it ends before the next block that
 * begins a page anyway.
 */
function textFor(count: number, blocks: readonly PreparedBlock[], { block: first, offset }: FlowPlace, frame: SizeMm) {
  const slices: FlowSlice[] = [];
  let leftMm = (count + 1) * frame.height;
  for (const block of blocks.slice(first)) {
    const { fontSize = 10.5, lineHeight = fontSize * 1.2 } = block.style;
    const start = slices.length === 0 ? offset : (0 as FlowOffset);
    if (slices.length > 0 && Number.isFinite(count) && beginsPage(block.style)) return { slices, isEnd: true };
    if (leftMm <= 0) return { slices, isEnd: false };
    const lines = ((block.text.length - start) * fontSize * NARROW_EM * MM_PER_PT) / frame.width;
    leftMm -= Math.max(1, lines) * lineHeight * MM_PER_PT;
    slices.push({ block, start, end: block.text.length as FlowOffset });
  }
  return { slices, isEnd: true };
}
