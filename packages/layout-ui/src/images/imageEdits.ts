import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import { FULL_CROP, fitImageSize, type ImageSize, imagePlacement, type NewFrame } from "@marlevo/layout-engine";

/** How a picture gets on with the book's text. */
export const TEXT_RELATIONS = {
  over: { wrap: "none", layer: "front" },
  behind: { wrap: "none", layer: "back" },
  around: { wrap: "around", layer: "front" },
  jump: { wrap: "jump", layer: "front" },
} as const satisfies Record<string, Pick<LayoutFrame, "wrap" | "layer">>;

export type TextRelation = keyof typeof TEXT_RELATIONS;

export function textRelationOf({ wrap, layer }: LayoutFrame): TextRelation {
  if (wrap === "around" || wrap === "jump") return wrap;
  return layer === "back" ? "behind" : "over";
}

/** A new picture comes into the middle of the page. One that can't be measured is taken for 4 by 3. */
export function newImageFrame({ document }: LayoutBundle, imageAssetId: string, size: ImageSize | null): NewFrame {
  const page = document.defaultPageSize;
  const { width, height } = fitImageSize(size ?? { width: 4, height: 3 }, 0.6 * page.width, 0.6 * page.height);
  return { kind: "image", x: (page.width - width) / 2, y: (page.height - height) / 2, width, height, imageAssetId };
}

/** The frame grows over the whole picture, and what showed of it stays where it was. */
export function showWholeImage(frame: LayoutFrame): Partial<LayoutFrame> {
  const { x, y, width, height } = imagePlacement(frame);
  return { x: frame.x + x, y: frame.y + y, width, height, imageCrop: FULL_CROP };
}
