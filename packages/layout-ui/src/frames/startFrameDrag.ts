/*
 * Turns the pointer's way into a frame's new place. Each move is reckoned by `dragFrame` from the
 * measures at the press and put into `frames.preview`. Only letting go stores it, through
 * `frames.changeOn`; cancelling just clears the preview.
 */
import { type Grip, startDrag } from "@marlevo/kit";
import type { FrameView, PageBox } from "@marlevo/layout-engine";
import type { PointerEvent } from "react";
import { PX_PER_MM } from "../pages/pxPerMm";
import { dragFrame, roundRect, snapTargetsFor } from "./dragFrame";
import type { FramePreview } from "./framePreview";
import type { Frames } from "./useFrames";

/** So near, in pixels of the screen, a line draws an edge to it. */
const SNAP_PX = 6;

interface DragGround {
  readonly page: number;
  readonly geometry: PageBox;
  readonly views: readonly FrameView[];
  readonly guides: Parameters<typeof snapTargetsFor>[2];
  readonly zoom: number;
}

/** Moves or resizes a frame with the pointer. What is stored when it is let go is what was shown last. */
export function startFrameDrag(
  press: PointerEvent,
  view: FrameView,
  grip: Grip,
  frames: Frames,
  { page, geometry, views, guides, zoom }: DragGround,
): void {
  const { id, x, y, width, height, content } = view;
  const pxPerMm = PX_PER_MM * zoom;
  // Its own lines would hold the frame to where it was pressed.
  const others = views.filter((it) => it.id !== id);
  // The reach stays the same on the screen: at a zoom of 2 it is half as many millimetres as at 1.
  const magnet = { targets: snapTargetsFor(geometry, others, guides), reachMm: SNAP_PX / pxPerMm };
  const crop = content.kind === "image" && isCropping(frames, page, id) ? content.crop : undefined;
  // Stays null until the pointer moves, so a mere press stores nothing.
  let shown: FramePreview | null = null;
  startDrag(press, {
    onMove({ rightPx, downPx }, { altKey, shiftKey }) {
      const dragged = dragFrame({
        start: { x, y, width, height },
        grip,
        dxMm: rightPx / pxPerMm,
        dyMm: downPx / pxPerMm,
        crop,
        magnet: altKey ? undefined : magnet,
        keepsAspect: content.kind === "image" && !shiftKey,
      });
      shown = { page, id, ...dragged };
      frames.preview.set(shown);
    },
    onDrop() {
      // Storing comes before clearing the preview, so that the old place needn't show in between.
      // Only the rect is rounded; the crop is stored as it was reckoned.
      if (shown) frames.changeOn(page, id, { ...roundRect(shown.rect), ...(shown.crop && { imageCrop: shown.crop }) });
      frames.preview.set(null);
    },
    onCancel: () => frames.preview.set(null),
  });
}

function isCropping({ chosen, opened }: Frames, page: number, id: string): boolean {
  return opened === "picture" && chosen?.page === page && chosen.frame.id === id;
}
