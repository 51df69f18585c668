import type { ImageCrop, LayoutBundle, LayoutFrame, LayoutStyles } from "@marlevo/core";
import { beginsPage, blockCss } from "../flow/blockCss";
import { beginsChapter } from "../flow/chapterPages";
import { beginsBlock, type Flow, type FlowSlice, type FlowSlot } from "../flow/flow";
import { slotOfFrame } from "../flow/flowPlan";
import { normalizeCrop } from "../images/crop";
import { FOLIO, HEADER, isStoryFrame } from "../masters/managedFrames";
import type { Rect } from "../pages/measures";
import type { PageSide } from "../pages/pageGeometry";
import type { CssProperties } from "../styles/characterStyleCss";
import { livingStyle } from "../styles/livingStyle";
import { resolveStyle } from "../styles/resolveStyle";
import { STYLE_IDS } from "../styles/styleIds";
import { type EffectiveFrame, effectiveFrames, masterFrames } from "./effectiveFrames";

/** A frame as it is drawn on its page. */
export interface FrameView extends Rect {
  readonly id: string;
  /** Whose frame it is. */
  readonly origin: EffectiveFrame["origin"];
  /** Drawn under all others. */
  readonly behind: boolean;
  readonly content: FrameContent;
}

export type FrameContent =
  | { readonly kind: "story"; readonly slices: FlowSlot }
  | { readonly kind: "text"; readonly text: string; readonly css: CssProperties }
  | { readonly kind: "pageNumber"; readonly css: CssProperties }
  | { readonly kind: "image"; readonly assetId: string | null; readonly crop: ImageCrop }
  | { readonly kind: "shape" };

/** What a page shows, the first drawn first. Text that didn't change stays the same list of slices. */
export function framesOnPage(bundle: LayoutBundle, pageIndex: number, flow: Flow): readonly FrameView[] {
  const { styles } = bundle;
  const slotOf = (id: string) => slotOfFrame(flow, pageIndex, id);
  const frames = effectiveFrames(bundle, pageIndex);
  const text = frames.flatMap(({ frame }) => (isStoryFrame(frame) ? slotOf(frame.id) : []));
  return viewsOf(
    frames.filter((entry) => entry.origin === "page" || belongsWith(text, entry.frame, styles)),
    styles,
    slotOf,
  );
}

/** A page without text shows nothing of its master, and one on which a chapter or the dedication opens has no running head. */
function belongsWith([first]: FlowSlot, frame: LayoutFrame, styles: LayoutStyles): boolean {
  if (isStoryFrame(frame)) return true;
  return first !== undefined && (frame.id !== HEADER || !isOpening(first, styles));
}

function isOpening(first: FlowSlice, styles: LayoutStyles): boolean {
  return beginsChapter(first, styles) || (beginsBlock(first) && beginsPage(first.block.style));
}

/** The frames of a side of the book's master, each as its own, with the text of the first such page. */
export function framesOnMaster(bundle: LayoutBundle, side: PageSide, flow: Flow): readonly FrameView[] {
  const pageIndex = side === "left" ? 1 : 0;
  return viewsOf(masterFrames(bundle, side), bundle.styles, (id) => slotOfFrame(flow, pageIndex, id));
}

function viewsOf(
  frames: readonly EffectiveFrame[],
  styles: LayoutStyles,
  slotOf: (frameId: string) => FlowSlot,
): readonly FrameView[] {
  const views = frames.flatMap(({ frame, origin }): FrameView | [] => {
    const content = contentOf(frame, styles, slotOf);
    const { id, x, y, width, height, layer } = frame;
    return content ? { id, origin, x, y, width, height, behind: layer === "back", content } : [];
  });
  return [...views.filter(({ behind }) => behind), ...views.filter(({ behind }) => !behind)];
}

function contentOf(
  frame: LayoutFrame,
  styles: LayoutStyles,
  slotOf: (frameId: string) => FlowSlot,
): FrameContent | null {
  const { kind, id, text = "", imageAssetId = null, imageCrop } = frame;
  if (kind === "line") return null;
  if (kind === "shape") return { kind };
  if (kind === "image") return { kind, assetId: imageAssetId, crop: normalizeCrop(imageCrop) };
  if (isStoryFrame(frame)) return { kind: "story", slices: slotOf(id) };
  const css = textCss(frame, styles);
  return frame.autoPageNumber ? { kind: "pageNumber", css } : { kind, text, css };
}

/** The frames of a master are made anew with the styles that every book begins with, and the author may have deleted those. */
function textCss({ id, paragraphStyleId, align }: LayoutFrame, { paragraphStyles }: LayoutStyles): CssProperties {
  const named = paragraphStyleId && livingStyle(paragraphStyles, paragraphStyleId);
  const style = named && resolveStyle(paragraphStyles, named.id);
  const header = id === FOLIO && resolveStyle(paragraphStyles, STYLE_IDS.header);
  return {
    ...(style && blockCss(style, { indentFirst: false, atTop: true })),
    ...(align && { textAlign: align }),
    ...(id === HEADER && { overflow: "hidden", textOverflow: "ellipsis", whiteSpace: "nowrap" }),
    // The number may stand beside the running head, and on the same line.
    ...(header && header.lineHeight && { lineHeight: `${header.lineHeight}pt` }),
  };
}
