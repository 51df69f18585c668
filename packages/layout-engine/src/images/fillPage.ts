import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { bleedRect, pageBleed } from "../format/bleed";
import { pageGeometry } from "../pages/pageGeometry";
import { coverCrop, type ImageSize } from "./crop";
import { coveringRelation } from "./spreadImage";

/** The picture covers the page and its bleed. */
export function fillPage(
  bundle: LayoutBundle,
  page: number,
  frame: LayoutFrame,
  size: ImageSize,
): Partial<LayoutFrame> {
  const geometry = pageGeometry(bundle, page);
  const rect = bleedRect(geometry, pageBleed(bundle, geometry));
  return { ...rect, ...coveringRelation(frame), imageCrop: coverCrop(size, rect) };
}
