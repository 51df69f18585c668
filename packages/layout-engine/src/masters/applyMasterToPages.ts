import { isSame, type LayoutBundle, type LayoutPage } from "@marlevo/core";
import { stamped } from "../pages/stamped";
import { isStoryFrame } from "./managedFrames";
import { inheritedFrames, masterSideFrames } from "./masterSides";

/**
 * Gives pages another master, or none. Without pages to name, all of them take it. A page that is named and has it already
 * gets back what was taken off it.
 */
export function applyMasterToPages(
  bundle: LayoutBundle,
  pageIds: readonly string[] | null,
  masterId: string | null,
  now = new Date(),
): LayoutBundle {
  if (masterId !== null && !bundle.masters.some(({ id }) => id === masterId)) return bundle;
  const chosen = pageIds && new Set(pageIds);
  const master = bundle.masters.find(({ id }) => id === masterId);
  const given = (["right", "left"] as const).flatMap((side) => masterSideFrames(bundle.document, master, side));
  const pages = bundle.pages.map((page, index): LayoutPage => {
    if (chosen && !chosen.has(page.id)) return page;
    if ((page.masterId ?? null) === masterId) return chosen ? withHiddenFrames(page, now) : page;
    // Text goes on flowing through a page that leaves its master, and stays under the page's own pictures.
    const kept = masterId === null ? inheritedStoryFrames(bundle, index) : [];
    const own = page.frames.filter((frame) => !given.some((it) => isSame(it, frame)));
    return stamped({ ...page, masterId, frames: [...kept, ...own] }, now);
  });
  return pages.every((page, index) => page === bundle.pages[index]) ? bundle : { ...bundle, pages };
}

/** The book's text last: it was kept off the pages that the author put in empty. */
function withHiddenFrames(page: LayoutPage, now: Date): LayoutPage {
  const hidden = page.frames.filter((frame) => frame.hidden);
  const others = hidden.filter((frame) => !isStoryFrame(frame));
  const shown = new Set(others.length > 0 ? others : hidden);
  return shown.size > 0 ? stamped({ ...page, frames: page.frames.filter((frame) => !shown.has(frame)) }, now) : page;
}

function inheritedStoryFrames(bundle: LayoutBundle, index: number) {
  const ownIds = new Set(bundle.pages[index]?.frames.map((frame) => frame.id));
  return inheritedFrames(bundle, index).filter(
    (frame) => isStoryFrame(frame) && !frame.hidden && !ownIds.has(frame.id),
  );
}
