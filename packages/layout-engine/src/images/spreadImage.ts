import type { ImageCrop, LayoutBundle, LayoutFrame, LayoutPage } from "@marlevo/core";
import { pageBleed } from "../format/bleed";
import { addFrame, type FrameTarget, updateFrame } from "../frames/frameEdits";
import type { Rect } from "../pages/measures";
import { pageGeometry } from "../pages/pageGeometry";
import { coverCrop, type ImageSize, normalizeCrop } from "./crop";

export interface SpreadPair {
  readonly left: number;
  readonly right: number;
}

/** The two pages that lie open with this one, or null for a page that lies alone. */
export function spreadPair({ document, pages }: LayoutBundle, pageIndex: number): SpreadPair | null {
  const left = pageIndex % 2 === 1 ? pageIndex : pageIndex - 1;
  return document.facingPages && left > 0 && pages[left + 1] ? { left, right: left + 1 } : null;
}

interface SpreadImage {
  readonly page: number;
  /** One of the page's own frames. */
  readonly frameId: string;
  readonly image: ImageSize;
}

/** A picture over the whole page would hide the text that runs under it. One behind the text shows both. */
export function coveringRelation({ layer = "front" }: LayoutFrame): Pick<LayoutFrame, "wrap" | "layer"> {
  return { wrap: layer === "back" ? "none" : "jump", layer };
}

/** How a picture gets on with the book's text, on both pages of a spread if it covers them. */
export function relateToText(
  bundle: LayoutBundle,
  page: number,
  frameId: string,
  relation: Pick<LayoutFrame, "wrap" | "layer">,
  now = new Date(),
): LayoutBundle {
  const changed = updateFrame(bundle, { kind: "page", index: page }, frameId, relation, now);
  const pair = spreadPair(bundle, page);
  const facing: FrameTarget | null = pair && { kind: "page", index: pair.left + pair.right - page };
  return facing ? updateFrame(changed, facing, partnerOf(frameId), relation, now) : changed;
}

/** Lays one picture over both pages of a spread, a half in a frame on each. Null when that can't be done. */
export function splitSpreadImage(
  bundle: LayoutBundle,
  { page, frameId, image }: SpreadImage,
  now = new Date(),
): LayoutBundle | null {
  const pair = spreadPair(bundle, page);
  const source = bundle.pages[page]?.frames.find(({ id }) => id === frameId);
  if (!pair || source?.kind !== "image" || !source.imageAssetId) return null;
  const halves = halvesOf(bundle, pair, image);
  const relation = coveringRelation(source);
  const [own, other] = page === pair.left ? [halves.left, halves.right] : [halves.right, halves.left];
  const changed = updateFrame(bundle, { kind: "page", index: page }, frameId, { ...own, ...relation }, now);

  const facing: FrameTarget = { kind: "page", index: pair.left + pair.right - page };
  const partnerId = partnerOf(frameId);
  const partner = { ...other, ...relation, imageAssetId: source.imageAssetId };
  return bundle.pages[facing.index]?.frames.some(({ id }) => id === partnerId)
    ? updateFrame(changed, facing, partnerId, partner, now)
    : addFrame(changed, facing, { ...partner, id: partnerId, kind: "image" }, now).bundle;
}

type Half = Rect & { readonly imageCrop: ImageCrop };

/** Each half reaches over the spine as far as its bleed, so that no white shows when the sheet shifts there. */
export function halvesOf(
  bundle: LayoutBundle,
  pair: SpreadPair,
  image: ImageSize,
): { readonly left: Half; readonly right: Half } {
  const [leftPage, rightPage] = [pageGeometry(bundle, pair.left), pageGeometry(bundle, pair.right)];
  const [leftBleed, rightBleed] = [pageBleed(bundle, leftPage), pageBleed(bundle, rightPage)];
  const y = -leftBleed.top;
  const height = leftPage.height + leftBleed.top + leftBleed.bottom;
  const totalWidth = leftBleed.left + leftPage.width + rightPage.width + rightBleed.right;
  const crop = coverCrop(image, { width: totalWidth, height });
  const half = (x: number, width: number, fromLeftMm: number): Half => ({
    x,
    y,
    width,
    height,
    imageCrop: normalizeCrop({
      ...crop,
      x: crop.x + (crop.width * fromLeftMm) / totalWidth,
      width: (crop.width * width) / totalWidth,
    }),
  });
  return {
    left: half(-leftBleed.left, leftBleed.left + leftPage.width + leftBleed.right, 0),
    right: half(
      -rightBleed.left,
      rightBleed.left + rightPage.width + rightBleed.right,
      leftBleed.left + leftPage.width - rightBleed.left,
    ),
  };
}

/** Whether one picture was laid over both pages. */
export function shareImage(left: LayoutPage | undefined, right: LayoutPage | undefined): boolean {
  const ids = new Set(right?.frames.map(({ id }) => id));
  return left?.frames.some(({ id }) => ids.has(partnerOf(id))) ?? false;
}

/** The two frames name each other, whichever the author began with. */
export function partnerOf(frameId: string): string {
  return frameId.endsWith(PARTNER_SUFFIX) ? frameId.slice(0, -PARTNER_SUFFIX.length) : frameId + PARTNER_SUFFIX;
}

const PARTNER_SUFFIX = "~par";
