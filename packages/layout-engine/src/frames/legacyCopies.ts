import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { inheritedFrames, masterOfPage, masterSideFrames } from "../masters/masterSides";
import { isSamePlace } from "../pages/measures";
import { stamped } from "../pages/stamped";

/**
 * Pages held copies of their master's frames once, under ids of their own.
 * Now that pages inherit those frames, each copy would show the same text a second time.
 */
export function legacyCopies(bundle: LayoutBundle, pageIndex: number): ReadonlySet<LayoutFrame> {
  const own = bundle.pages[pageIndex]?.frames ?? [];
  const master = masterOfPage(bundle, pageIndex);
  if (own.length === 0 || !master) return NONE;
  const inheritedIds = new Set(inheritedFrames(bundle, pageIndex).map(({ id }) => id));
  const candidates = (["right", "left"] as const)
    .flatMap((side) => masterSideFrames(bundle.document, master, side))
    .filter((frame) => !frame.hidden);
  return new Set(
    own.filter((frame) => !frame.hidden && !inheritedIds.has(frame.id) && candidates.some((it) => isCopy(frame, it))),
  );
}

export function removeLegacyCopies(bundle: LayoutBundle, now = new Date()): LayoutBundle {
  const pages = bundle.pages.map((page, index) => {
    const copies = legacyCopies(bundle, index);
    if (copies.size === 0) return page;
    return stamped({ ...page, frames: page.frames.filter((frame) => !copies.has(frame)) }, now);
  });
  return pages.every((page, index) => page === bundle.pages[index]) ? bundle : { ...bundle, pages };
}

const NONE: ReadonlySet<LayoutFrame> = new Set();

/** Only texts are told by their looks. The same picture may stand on a page and on its master, each for itself. */
function isCopy(a: LayoutFrame, b: LayoutFrame): boolean {
  return (
    a.kind === "text" &&
    b.kind === "text" &&
    a.storyId === b.storyId &&
    Boolean(a.autoPageNumber) === Boolean(b.autoPageNumber) &&
    a.text === b.text &&
    isSamePlace(a, b)
  );
}
