import { clamp, type LayoutBundle, type LayoutPage } from "@marlevo/core";
import { fitFrames } from "../format/fitFrames";
import { shareImage } from "../images/spreadImage";
import { isStoryFrame } from "../masters/managedFrames";
import { masterSideFrames } from "../masters/masterSides";
import { newPage, withPages } from "./changePages";
import { keepSpreads } from "./keepSpreads";
import { sideOfPage } from "./pageGeometry";

/** A new page for the author to fill: the book's text skips it until the author writes there. */
export function insertPage(bundle: LayoutBundle, at: number, now = new Date()): LayoutBundle {
  const { document, masters, pages } = bundle;
  const wanted = clamp(Math.floor(at), 0, pages.length);
  const index = shareImage(pages[wanted - 1], pages[wanted]) ? wanted - 1 : wanted;
  // Later pages may move it to the other side, so that side's text frames are hidden too.
  const sides = sideOfPage(document, index) === "right" ? (["left", "right"] as const) : (["right", "left"] as const);
  const storyFrames = sides.flatMap((side) => masterSideFrames(document, masters[0], side).filter(isStoryFrame));
  const hidden = new Map(storyFrames.map((frame) => [frame.id, { ...frame, hidden: true }]));
  return withOrder(bundle, pages.toSpliced(index, 0, newPage(bundle, now, [...hidden.values()])), now);
}

export function removePage(bundle: LayoutBundle, index: number, now = new Date()): LayoutBundle {
  return bundle.pages[index] ? withOrder(bundle, bundle.pages.toSpliced(index, 1), now) : bundle;
}

function withOrder(bundle: LayoutBundle, pages: readonly LayoutPage[], now: Date): LayoutBundle {
  return fitFrames(bundle, withPages(bundle, keepSpreads(bundle, pages, now), now), now);
}
