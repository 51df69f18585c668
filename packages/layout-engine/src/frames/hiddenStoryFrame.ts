import type { LayoutBundle, LayoutFrame, LayoutPage } from "@marlevo/core";
import { isStoryFrame } from "../masters/managedFrames";
import { inheritedFrames } from "../masters/masterSides";
import { changePage } from "../pages/changePages";

/** What keeps the book's text off a page. It lies where the text would, also once the book has other pages than at its making. */
export function hiddenStoryFrame(bundle: LayoutBundle, pageIndex: number): LayoutFrame | null {
  const hidden = bundle.pages[pageIndex]?.frames.find(isHiddenStory);
  const today = hidden && inheritedFrames(bundle, pageIndex).find(({ id }) => id === hidden.id);
  return today ?? hidden ?? null;
}

/** Lets the book's text into the page again. */
export function restoreStoryFrame(bundle: LayoutBundle, pageIndex: number, now = new Date()): LayoutBundle {
  return changePage(bundle, pageIndex, now, (page) =>
    page.frames.some(isHiddenStory) ? { ...page, frames: page.frames.filter((frame) => !isHiddenStory(frame)) } : page,
  );
}

/** Keeps the book's text off a page again, as it was kept off `before`. */
export function hideStoryFrame(bundle: LayoutBundle, before: LayoutPage, now = new Date()): LayoutBundle {
  const index = bundle.pages.findIndex(({ id }) => id === before.id);
  return changePage(bundle, index, now, (page) =>
    page.frames.some(isHiddenStory)
      ? page
      : { ...page, frames: [...before.frames.filter(isHiddenStory), ...page.frames] },
  );
}

function isHiddenStory(frame: LayoutFrame): boolean {
  return frame.hidden === true && isStoryFrame(frame);
}
