import { type LayoutBundle, remembered, type SizeMm } from "@marlevo/core";
import { type StorySlot, storyFramesOn, storySlots } from "../frames/effectiveFrames";
import { defaultStoryFrame } from "../frames/pageCountFor";
import type { Flow, FlowSlot } from "./flow";

/** The places that a book has for its text. */
export interface FlowPlan {
  /** Those on the stored pages, in reading order. */
  readonly slots: readonly StorySlot[];
  readonly pageCount: number;
  /** The place on each page still to come, and the frame that it will be. */
  readonly rest: SizeMm;
  readonly restFrameId: string | null;
  readonly facing: boolean;
}

export const flowPlan = remembered(
  (bundle: LayoutBundle): FlowPlan => ({
    slots: storySlots(bundle),
    pageCount: bundle.pages.length,
    rest: placeToCome(bundle),
    restFrameId: storyFramesOn(bundle, bundle.pages.length)[0]?.id ?? null,
    facing: bundle.document.facingPages,
  }),
);

/**
 * The master's own, for it may be smaller than the page without its margins: text that waited for more room than any page
 * has would ask for another page for ever. Of the two sides of a spread the higher one counts.
 */
function placeToCome(bundle: LayoutBundle): SizeMm {
  const sides = [0, 1].flatMap((ahead) => storyFramesOn(bundle, bundle.pages.length + ahead));
  const [highest] = sides.sort((a, b) => b.height - a.height);
  return highest ? { width: highest.width, height: highest.height } : defaultStoryFrame(bundle);
}

export function pageOfSlot({ slots, pageCount }: FlowPlan, index: number): number {
  return slots[index]?.page ?? pageCount + index - slots.length;
}

/** What the text has to know of a place to fill it. */
export interface FlowFrame extends SizeMm {
  /**
   * Where the text goes on when it does so on the same page: right there, beside a picture, or with a picture between.
   * Such a place may end where a page may not.
   */
  readonly goesOn?: "near" | "apart" | undefined;
}

export function sizeOfSlot({ slots, rest }: FlowPlan, index: number): FlowFrame {
  const slot = slots[index];
  if (!slot) return rest;
  const { y, width, height } = slot.frame;
  const next = slots[index + 1];
  if (next?.page !== slot.page) return { width, height };
  return { width, height, goesOn: next.frame.y > y + height ? "apart" : "near" };
}

export function isSameSize(a: SizeMm, b: SizeMm): boolean {
  return a.width === b.width && a.height === b.height;
}

/** Whether both hold the same lines of a text. */
export function holdsAlike(a: FlowFrame, b: FlowFrame): boolean {
  return isSameSize(a, b) && a.goesOn === b.goesOn;
}

/** Whether a text flows through both alike. */
export function isSamePlan(a: FlowPlan, b: FlowPlan): boolean {
  return (
    a.pageCount === b.pageCount &&
    a.facing === b.facing &&
    a.restFrameId === b.restFrameId &&
    isSameSize(a.rest, b.rest) &&
    a.slots.length === b.slots.length &&
    a.slots.every((slot, index) => {
      const other = b.slots[index];
      const holdsSame = holdsAlike(sizeOfSlot(a, index), sizeOfSlot(b, index));
      return other?.page === slot.page && other.frame.id === slot.frame.id && holdsSame;
    })
  );
}

/** The text that a frame of a page shows. */
export function slotOfFrame({ plan, slots }: Flow, page: number, frameId: string): FlowSlot {
  const stored = slotsByFrame(plan).get(`${page}/${frameId}`);
  const isToCome = page >= plan.pageCount && frameId === plan.restFrameId;
  return slots[isToCome ? plan.slots.length + page - plan.pageCount : (stored ?? -1)] ?? NO_TEXT;
}

const NO_TEXT: FlowSlot = [];

const slotsByFrame = remembered(
  ({ slots }: FlowPlan) => new Map(slots.map(({ page, frame }, index) => [`${page}/${frame.id}`, index])),
);
