import { type LayoutBundle, type LayoutFrame, type LayoutStyles, remembered } from "@marlevo/core";
import { isStoryFrame } from "../masters/managedFrames";
import { inheritedFrames, masterSideFrames } from "../masters/masterSides";
import { MM_PER_PT } from "../pages/measures";
import type { PageSide } from "../pages/pageGeometry";
import { resolveStyle } from "../styles/resolveStyle";
import { STYLE_IDS } from "../styles/styleIds";
import { wrapStory } from "../wrap/wrapStory";
import { legacyCopies } from "./legacyCopies";

/** A frame as a page shows it. */
export interface EffectiveFrame {
  readonly frame: LayoutFrame;
  /** Whose frame it is. */
  readonly origin: "master" | "page";
}

/** A place for the book's text. */
export interface StorySlot {
  readonly page: number;
  readonly frame: LayoutFrame;
}

/**
 * What a page shows, the first drawn first, also before the page exists.
 * Around pictures, the book's text has several places instead of its one frame.
 */
export function effectiveFrames(bundle: LayoutBundle, pageIndex: number): readonly EffectiveFrame[] {
  return wrapStory(baseEffectiveFrames(bundle, pageIndex), bodyLineMm(bundle.styles));
}

/** How far apart the lines of the book's text stand. */
const bodyLineMm = remembered(({ paragraphStyles, semanticMap }: LayoutStyles): number => {
  const body = resolveStyle(paragraphStyles, semanticMap.paragraph ?? STYLE_IDS.body);
  const { fontSize = 10.5, lineHeight = fontSize * 1.2 } = body ?? {};
  return lineHeight * MM_PER_PT;
});

/** The same with every frame whole. */
export function baseEffectiveFrames(bundle: LayoutBundle, pageIndex: number): readonly EffectiveFrame[] {
  const own = bundle.pages[pageIndex]?.frames ?? [];
  const ownIds = new Set(own.map(({ id }) => id));
  const inherited = inheritedFrames(bundle, pageIndex).filter(({ id, hidden }) => !hidden && !ownIds.has(id));
  const copies = legacyCopies(bundle, pageIndex);
  const shown = own.filter((frame) => !frame.hidden && !copies.has(frame));
  return [
    ...inherited.map((frame) => ({ frame, origin: "master" as const })),
    ...shown.map((frame) => ({ frame, origin: "page" as const })),
  ];
}

/** What the book's master shows on one side. All of it can be changed there. */
export function masterFrames({ document, masters }: LayoutBundle, side: PageSide): readonly EffectiveFrame[] {
  const frames = masterSideFrames(document, masters[0], side).filter(({ hidden }) => !hidden);
  return frames.map((frame) => ({ frame, origin: "page" }));
}

/** Every place for the book's text on the stored pages, in reading order. All pages are looked at once for each bundle. */
export const storySlots = remembered((bundle: LayoutBundle): readonly StorySlot[] =>
  bundle.pages.flatMap((_, page) => storyFramesOn(bundle, page).map((frame) => ({ page, frame }))),
);

export function storyFramesOn(bundle: LayoutBundle, pageIndex: number): readonly LayoutFrame[] {
  return effectiveFrames(bundle, pageIndex)
    .map(({ frame }) => frame)
    .filter(isStoryFrame);
}
