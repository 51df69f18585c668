import type { SizeMm } from "@marlevo/core";
import { MM_PER_PT } from "../pages/measures";
import { beginsPage } from "./blockCss";
import { earlierSlots, keptEnds } from "./earlierSlots";
import { type Flow, type FlowPlace, type FlowSlot, placeAfter } from "./flow";
import { type FlowFrame, type FlowPlan, holdsAlike, pageOfSlot, sizeOfSlot } from "./flowPlan";
import type { PreparedBlock } from "./preparedBlock";

/**
 * Fills frames of one size with the text from a place on, each to its end. It gives no more frames than asked for,
 * and at least one. Nobody but the engine that draws the pages knows where a line ends. The first frame is a `slot` of the plan.
 */
export type FillFrames = (
  blocks: readonly PreparedBlock[],
  from: FlowPlace,
  frame: FlowFrame,
  count: number,
  slot: number,
) => readonly FlowSlot[];

/**
 * So many pages are filled at first where the text changed: usually the next one already begins as it did before.
 * Then come more, but never so many at once that a key pressed meanwhile would have to wait.
 */
const FIRST_PAGES = 1;
const MOST_PAGES = 8;

/**
 * Lays the text into its places. Of an earlier flow with the same fonts, every page is kept that begins with the same
 * letter, is as large as before and is followed by the same text; only the others are filled again.
 *
 * It pauses whenever frames were filled, and gives the pages so far.
 */
export function* flowText(
  blocks: readonly PreparedBlock[],
  plan: FlowPlan,
  fillFrames: FillFrames,
  earlier?: Flow,
): Generator<Flow, Flow> {
  const { start, restFrom } = keptEnds(earlier, blocks, plan);
  const findKept = earlier && earlierSlots(earlier, blocks, start);
  const firstPages = earlier ? FIRST_PAGES : Number.POSITIVE_INFINITY;
  const slots = [...start.slots];
  let { place } = start;
  let filled: FilledFrames = { frame: plan.rest, slots: [] };
  let pages = firstPages;
  const lastFilled = slots.findLastIndex(({ length }) => length > 0);
  let textPage = lastFilled < 0 ? -1 : pageOfSlot(plan, lastFilled); // the last one that holds text
  while (place.block < blocks.length) {
    const frame = sizeOfSlot(plan, slots.length);
    const page = pageOfSlot(plan, slots.length);
    if (mustWait(blocks, place, plan, { frame, page, isNew: page !== textPage })) {
      slots.push(LEFT_EMPTY);
      continue;
    }
    let slot = findKept?.(place, frame);
    if (slot) {
      if (slot === earlier?.slots[slots.length] && place.block >= restFrom) {
        return { blocks, plan, slots: slots.concat(earlier.slots.slice(slots.length)) };
      }
      filled = { frame, slots: [] };
      pages = firstPages;
    } else {
      if (filled.slots.length === 0 || !holdsAlike(filled.frame, frame)) {
        const count = Math.min(pages, alikeFrom(slots.length, plan));
        filled = { frame, slots: fillFrames(blocks, place, frame, count, slots.length) };
        pages = earlier ? Math.min(2 * pages, MOST_PAGES) : pages;
        yield { blocks, plan, slots: [...slots, ...filled.slots] };
      }
      slot = filled.slots[0] ?? LEFT_EMPTY;
      filled = { frame, slots: filled.slots.slice(1) };
    }
    if (slot.length > 0) textPage = page;
    slots.push(slot);
    place = placeAfter(place, slot);
  }
  return { blocks, plan, slots };
}

/** Frames that were filled ahead of their turn. */
interface FilledFrames {
  readonly frame: FlowFrame;
  readonly slots: readonly FlowSlot[];
}

const LEFT_EMPTY: FlowSlot = [];

/**
 * A block that asks for a new page doesn't begin in the middle of one, and may ask for a right-hand page.
 * None begins beside a picture where not even its first line has room, or its drop cap.
 */
function mustWait(
  blocks: readonly PreparedBlock[],
  { block: index, offset }: FlowPlace,
  { facing, rest }: FlowPlan,
  { frame, page, isNew }: { readonly frame: SizeMm; readonly page: number; readonly isNew: boolean },
): boolean {
  const style = blocks[index]?.style;
  if (!style || offset > 0) return false;
  const asksForPage = beginsPage(style) || blocks[index - 1]?.style.pageBreakAfter;
  if (asksForPage && !isNew) return true;
  if (style.startOnRight && facing && page % 2 === 1) return true;
  const { fontSize = 10.5, lineHeight = fontSize * 1.2, spaceBefore = 0, dropCapLines = 1 } = style;
  const neededMm = ((beginsPage(style) ? spaceBefore : 0) + Math.max(1, dropCapLines) * lineHeight) * MM_PER_PT;
  return neededMm > frame.height && frame.height < rest.height;
}

/** How many places in a row are as large as this one. */
function alikeFrom(slot: number, plan: FlowPlan): number {
  const frame = sizeOfSlot(plan, slot);
  const other = plan.slots.findIndex((_, index) => index > slot && !holdsAlike(sizeOfSlot(plan, index), frame));
  if (other >= 0) return other - slot;
  return holdsAlike(plan.rest, frame) ? Number.POSITIVE_INFINITY : Math.max(1, plan.slots.length - slot);
}
