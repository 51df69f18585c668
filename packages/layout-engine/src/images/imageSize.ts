import type { ImageCrop, SizeMm } from "@marlevo/core";
import { type ImageSize, normalizeCrop } from "./crop";

/** The height that gives the picture its own proportions again. */
export function keepProportions(
  { width, imageCrop }: { readonly width: number; readonly imageCrop?: ImageCrop },
  image: ImageSize,
): SizeMm {
  const crop = normalizeCrop(imageCrop);
  const ratio = (image.width * crop.width) / (image.height * crop.height);
  return { width, height: width / (isSound(ratio) ? ratio : 1) };
}

/** How large a new picture comes onto the page. */
export function fitImageSize(image: ImageSize, maxWidthMm: number, maxHeightMm: number): SizeMm {
  const known = image.width / image.height;
  const ratio = isSound(known) ? known : 4 / 3;
  const width = Math.min(maxWidthMm, maxHeightMm * ratio);
  return { width: Math.max(1, width), height: Math.max(1, width / ratio) };
}

function isSound(ratio: number): boolean {
  return Number.isFinite(ratio) && ratio > 0;
}
