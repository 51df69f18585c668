import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { isStoryFrame } from "../masters/managedFrames";
import { changePage } from "../pages/changePages";

/** What keeps the book's text off a page. */
export function hiddenStoryFrame({ pages }: LayoutBundle, pageIndex: number): LayoutFrame | null {
  return pages[pageIndex]?.frames.find(isHiddenStory) ?? null;
}

/** Lets the book's text into the page again. */
export function restoreStoryFrame(bundle: LayoutBundle, pageIndex: number, now = new Date()): LayoutBundle {
  return changePage(bundle, pageIndex, now, (page) =>
    page.frames.some(isHiddenStory) ? { ...page, frames: page.frames.filter((frame) => !isHiddenStory(frame)) } : page,
  );
}

function isHiddenStory(frame: LayoutFrame): boolean {
  return frame.hidden === true && isStoryFrame(frame);
}
