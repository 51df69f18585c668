import { type ImageCrop, isSame, type SizeMm } from "@marlevo/core";
import { type Rect, within } from "../pages/measures";

export const FULL_CROP: ImageCrop = { x: 0, y: 0, width: 1, height: 1 };

/** At least this part of a picture shows, across and down. */
const MIN_PART = 0.02;

/** Only the proportions of a picture count, so its size may be in any unit. 0 stands for an unknown size. */
export interface ImageSize {
  readonly width: number;
  readonly height: number;
}

/** A frame and what it shows of its picture. */
interface CroppedFrame extends SizeMm {
  readonly imageCrop?: ImageCrop;
}

/** A crop that reaches past the picture moves back inside. */
export function normalizeCrop(crop: ImageCrop | undefined): ImageCrop {
  if (!crop) return FULL_CROP;
  const width = within(crop.width, MIN_PART, 1);
  const height = within(crop.height, MIN_PART, 1);
  return { x: within(crop.x, 0, 1 - width), y: within(crop.y, 0, 1 - height), width, height };
}

export function isFullCrop(crop: ImageCrop | undefined): boolean {
  return isSame(normalizeCrop(crop), FULL_CROP);
}

/** Where the whole picture lies, from the corner of its frame, so that the crop fills the frame. */
export function imagePlacement({ imageCrop, ...frame }: CroppedFrame): Rect {
  const crop = normalizeCrop(imageCrop);
  const width = frame.width / crop.width;
  const height = frame.height / crop.height;
  return { x: -crop.x * width, y: -crop.y * height, width, height };
}

/** Moves the picture under its frame. */
export function panCrop({ width, height, imageCrop }: CroppedFrame, dxMm: number, dyMm: number): ImageCrop {
  const crop = normalizeCrop(imageCrop);
  return normalizeCrop({
    ...crop,
    x: crop.x - (dxMm / width) * crop.width,
    y: crop.y - (dyMm / height) * crop.height,
  });
}

/** Resizes the frame like a window: the picture stays where it is on the page, and the frame never reaches past it. */
export function cropByResize(
  frame: Rect,
  imageCrop: ImageCrop | undefined,
  target: Rect,
): { readonly rect: Rect; readonly crop: ImageCrop } {
  const crop = normalizeCrop(imageCrop);
  const placement = imagePlacement({ ...frame, imageCrop });
  const picture = { ...placement, x: frame.x + placement.x, y: frame.y + placement.y };
  const [minWidth, minHeight] = [picture.width * MIN_PART, picture.height * MIN_PART];
  const [pictureRight, pictureBottom] = [picture.x + picture.width, picture.y + picture.height];
  const x = within(target.x, picture.x, pictureRight - minWidth);
  const y = within(target.y, picture.y, pictureBottom - minHeight);
  const rect = {
    x,
    y,
    width: within(target.x + target.width, x + minWidth, pictureRight) - x,
    height: within(target.y + target.height, y + minHeight, pictureBottom) - y,
  };
  return {
    rect,
    crop: normalizeCrop({
      x: crop.x + (x - frame.x) / picture.width,
      y: crop.y + (y - frame.y) / picture.height,
      width: rect.width / picture.width,
      height: rect.height / picture.height,
    }),
  };
}

/** The part of a picture that covers a frame undistorted; what is too much goes evenly from both sides of what showed before. */
export function coverCrop(image: ImageSize, frame: SizeMm, before: ImageCrop = FULL_CROP): ImageCrop {
  const excess = (image.width * frame.height) / (image.height * frame.width);
  if (!(excess > 0 && Number.isFinite(excess))) return FULL_CROP;
  const [width, height] = excess > 1 ? [1 / excess, 1] : [1, excess];
  const [x, y] = [before.x + (before.width - width) / 2, before.y + (before.height - height) / 2];
  return normalizeCrop({ x, y, width, height });
}
