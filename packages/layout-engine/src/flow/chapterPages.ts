import type { LayoutStyles } from "@marlevo/core";
import { beginsBlock, type Flow, type FlowSlice, type FlowSlot } from "./flow";
import { pageOfSlot } from "./flowPlan";
import { withoutPartings } from "./softHyphenate";

/** The pages on which chapters begin, in their order, each with the first title on it. */
export function chapterPages({ plan, slots }: Flow, styles: LayoutStyles): ReadonlyMap<number, string> {
  const titles = new Map<number, string>();
  slots.forEach((slot, index) => {
    const title = chapterTitleIn(slot, styles);
    const page = pageOfSlot(plan, index);
    if (title !== undefined && !titles.has(page)) titles.set(page, title);
  });
  return titles;
}

/** That of the first chapter that begins there. */
export function chapterTitleIn(text: FlowSlot, styles: LayoutStyles): string | undefined {
  const title = text.find((slice) => beginsChapter(slice, styles));
  return title && withoutPartings(title.block.text).trim();
}

export function beginsChapter(slice: FlowSlice, { semanticMap }: LayoutStyles): boolean {
  const { type, style } = slice.block;
  // A paragraph in the look of a title is one to the eye.
  const looksIt = type === "chapterTitle" || (type === "paragraph" && style.id === semanticMap.chapterTitle);
  return looksIt && beginsBlock(slice);
}
