import type { ImageCrop } from "@marlevo/core";
import { applyDrag, type Grip, isCorner, keepAspect, type SnapTargets, snapBox } from "@marlevo/kit";
import { cropByResize, type PageBox, panCrop, type Rect } from "@marlevo/layout-engine";
import type { FramePreview } from "./framePreview";

/** No frame gets smaller by dragging. */
const LEAST_MM = 2;

interface FrameDrag {
  readonly start: Rect;
  readonly grip: Grip;
  readonly dxMm: number;
  readonly dyMm: number;
  /** What the frame shows of its picture, while the picture is being cropped. */
  readonly crop?: ImageCrop | undefined;
  readonly magnet?: { readonly targets: SnapTargets; readonly reachMm: number } | undefined;
  /** A picture dragged by a corner keeps its proportions. */
  readonly keepsAspect?: boolean;
}

/** The frame after a drag, always reckoned from the frame as it was pressed. */
export function dragFrame(drag: FrameDrag): Omit<FramePreview, "page" | "id"> {
  const { start, grip, dxMm, dyMm, crop, magnet, keepsAspect } = drag;
  if (crop && grip === "move") return { rect: start, crop: panCrop({ ...start, imageCrop: crop }, dxMm, dyMm) };
  const dragged = applyDrag(start, grip, dxMm, dyMm, LEAST_MM);
  if (crop) return cropByResize(start, crop, dragged);
  const snapped = magnet && snapBox(dragged, grip, magnet.targets, magnet.reachMm, LEAST_MM);
  const rect = snapped?.box ?? dragged;
  return {
    rect: keepsAspect && isCorner(grip) ? keepAspect(start, rect, grip, LEAST_MM) : rect,
    lines: snapped?.lines,
  };
}

/** The lines of a page that a frame holds to: first those of the page, then its margins, the other frames and the guides. */
export function snapTargetsFor(
  { width, height, left, right, top, bottom }: PageBox,
  others: readonly Rect[],
  guides: readonly { readonly orientation: string; readonly position: number }[] = [],
): SnapTargets {
  const [vertical, horizontal] = [true, false].map((isVertical) =>
    guides.filter(({ orientation }) => (orientation === "vertical") === isVertical).map(({ position }) => position),
  );
  return {
    xs: [
      ...[0, width / 2, width, left, width - right],
      ...others.flatMap((it) => [it.x, it.x + it.width / 2, it.x + it.width]),
      ...(vertical ?? []),
    ],
    ys: [
      ...[0, height / 2, height, top, height - bottom],
      ...others.flatMap((it) => [it.y, it.y + it.height / 2, it.y + it.height]),
      ...(horizontal ?? []),
    ],
  };
}

/** Tenths of a millimetre are what a drag stores. */
export function roundRect({ x, y, width, height }: Rect): Rect {
  const round = (mm: number) => Math.round(mm * 10) / 10;
  return { x: round(x), y: round(y), width: round(width), height: round(height) };
}
