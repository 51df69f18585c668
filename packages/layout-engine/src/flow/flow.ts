import type { FlowOffset } from "../text/textOffset";
import type { ChosenLine } from "./chooseLines";
import type { FlowPlan } from "./flowPlan";
import type { PreparedBlock } from "./preparedBlock";

/** The book's text in its places. */
export interface Flow {
  readonly blocks: readonly PreparedBlock[];
  readonly plan: FlowPlan;
  /** What each place of the plan holds, and then each page still to come. */
  readonly slots: readonly FlowSlot[];
}

/** The text of one place, in reading order. It is empty where the next chapter waits for a new page. */
export type FlowSlot = readonly FlowSlice[];

/** What one place shows of a block. It is never empty. */
export interface FlowSlice {
  readonly block: PreparedBlock;
  readonly start: FlowOffset;
  readonly end: FlowOffset;
  /** Absent where the engine breaks the lines. */
  readonly lines?: readonly ChosenLine[];
}

export function beginsBlock({ start }: FlowSlice): boolean {
  return start === 0;
}

export function endsBlock({ block, end }: FlowSlice): boolean {
  return end === block.text.length;
}

/** A place in the book's text: a block by its index, and a letter of it. */
export interface FlowPlace {
  readonly block: number;
  readonly offset: FlowOffset;
}

export const START: FlowPlace = { block: 0, offset: 0 as FlowOffset };

/** The place where the text goes on behind a slot that begins at `place`. */
export function placeAfter(place: FlowPlace, slot: FlowSlot): FlowPlace {
  const last = slot.at(-1);
  if (!last) return place;
  const index = place.block + slot.length - 1;
  return endsBlock(last) ? { block: index + 1, offset: START.offset } : { block: index, offset: last.end };
}
