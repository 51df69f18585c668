import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { bleedRect, pageBleed } from "../format/bleed";
import { updateFrame } from "../frames/frameEdits";
import { isSamePlace, type Rect } from "../pages/measures";
import { pageGeometry } from "../pages/pageGeometry";
import { coverCrop, type ImageSize, imagePlacement } from "./crop";
import { coveringRelation, halvesOf, partnerOf, spreadPair } from "./spreadImage";

/** The picture covers the page and its bleed. */
export function fillPage(
  bundle: LayoutBundle,
  page: number,
  frame: LayoutFrame,
  size: ImageSize,
): Partial<LayoutFrame> {
  const rect = sheetRect(bundle, page);
  return { ...rect, ...coveringRelation(frame), imageCrop: coverCrop(size, rect) };
}

/** Pictures that covered one page or two cover them again, now that the pages or their bleed have another size. */
export function fillPagesAgain(before: LayoutBundle, after: LayoutBundle, now: Date): LayoutBundle {
  return before.pages.reduce((bundle, { frames }, page) => {
    const pictures = frames.filter(({ kind }) => kind === "image");
    return pictures.reduce((rest, picture) => coverAgain(before, rest, page, picture, now), bundle);
  }, after);
}

function coverAgain(
  before: LayoutBundle,
  after: LayoutBundle,
  index: number,
  picture: LayoutFrame,
  now: Date,
): LayoutBundle {
  const [old, rect] = [sheetRect(before, index), sheetRect(after, index)];
  if (isSamePlace(old, rect) || !isSamePlace(picture, old)) return after;
  const image = imagePlacement(picture);
  const pair = spreadPair(after, index);
  const facing = pair && before.pages[pair.left + pair.right - index];
  const isHalf = facing?.frames.some(({ id }) => id === partnerOf(picture.id));
  const place =
    pair && isHalf
      ? halvesOf(after, pair, image)[index === pair.left ? "left" : "right"]
      : { ...rect, imageCrop: coverCrop(image, rect, picture.imageCrop) };
  return updateFrame(after, { kind: "page", index }, picture.id, place, now);
}

function sheetRect(bundle: LayoutBundle, page: number): Rect {
  const geometry = pageGeometry(bundle, page);
  return bleedRect(geometry, pageBleed(bundle, geometry));
}
