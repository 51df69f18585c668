import { clamp, type LayoutBundle } from "@marlevo/core";
import { isStoryFrame } from "../masters/managedFrames";
import { masterSideFrames } from "../masters/masterSides";
import { newPage, withPages } from "./changePages";
import { sideOfPage } from "./pageGeometry";

/** A new page for the author to fill: the book's text skips it until the author writes there. */
export function insertPage(bundle: LayoutBundle, at: number, now = new Date()): LayoutBundle {
  const { document, masters, pages } = bundle;
  const index = clamp(Math.floor(at), 0, pages.length);
  // Later pages may move it to the other side, so that side's text frames are hidden too.
  const sides = sideOfPage(document, index) === "right" ? (["left", "right"] as const) : (["right", "left"] as const);
  const storyFrames = sides.flatMap((side) => masterSideFrames(document, masters[0], side).filter(isStoryFrame));
  const hidden = new Map(storyFrames.map((frame) => [frame.id, { ...frame, hidden: true }]));
  return withPages(bundle, pages.toSpliced(index, 0, newPage(bundle, now, [...hidden.values()])), now);
}

export function removePage(bundle: LayoutBundle, index: number, now = new Date()): LayoutBundle {
  return bundle.pages[index] ? withPages(bundle, bundle.pages.toSpliced(index, 1), now) : bundle;
}
