import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { isStoryFrame, mainFrame } from "../masters/managedFrames";
import { isSamePlace, type Rect, roundMm } from "../pages/measures";
import { pageGeometry } from "../pages/pageGeometry";
import { stamped } from "../pages/stamped";

/** The texts that pages have of their own lie to the new margins as they lay to the old ones. */
export function fitTexts(before: LayoutBundle, after: LayoutBundle, now: Date): LayoutBundle {
  const pages = after.pages.map((page, index) => {
    if (page.frames.length === 0) return page;
    const [from, to] = [mainFrame(pageGeometry(before, index)), mainFrame(pageGeometry(after, index))];
    if (isSamePlace(from, to)) return page;
    const frames = page.frames.map((frame) => (frame.kind === "text" ? fitted(frame, from, to) : frame));
    return frames.some((frame, place) => frame !== page.frames[place]) ? stamped({ ...page, frames }, now) : page;
  });
  return { ...after, pages };
}

function fitted(frame: LayoutFrame, from: Rect, to: Rect): LayoutFrame {
  const [across, down] = [to.width / from.width, to.height / from.height];
  return {
    ...frame,
    x: roundMm(to.x + (frame.x - from.x) * across),
    y: roundMm(to.y + (frame.y - from.y) * down),
    width: roundMm(frame.width * across),
    // Letters don't shrink with the page, so a text of its own needs its lines.
    height: isStoryFrame(frame) ? roundMm(frame.height * down) : frame.height,
  };
}
