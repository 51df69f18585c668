import type { LayoutBundle, SizeMm } from "@marlevo/core";
import { mainFrame } from "../masters/managedFrames";
import { sideBox } from "../pages/pageGeometry";
import { storyFramesOn, storySlots } from "./effectiveFrames";

/** The pages that a text needs which fills so many places. */
export function pageCountFor(bundle: LayoutBundle, usedSlots: number): number {
  if (usedSlots <= 0) return 0;
  const slots = storySlots(bundle);
  const last = slots[usedSlots - 1];
  if (last) return last.page + 1;
  const stored = bundle.pages.length;
  // Pages without a place for text would be added without end.
  const newPagesTakeText = [stored, stored + 1].some((index) => storyFramesOn(bundle, index).length > 0);
  return newPagesTakeText ? stored + usedSlots - slots.length : stored;
}

/** The place for text on a page still to come. */
export function defaultStoryFrame(bundle: LayoutBundle): SizeMm {
  const { width, height } = mainFrame(sideBox(bundle, "right"));
  return { width, height };
}
