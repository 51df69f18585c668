import type { FrameView } from "@marlevo/layout-engine";
import { textNodesOf } from "../text/textNodes";

interface PagePoint {
  readonly x: number;
  readonly y: number;
}

/**
 * The frame that is drawn under a point of a page. Of a text only the letters are: whatever lies behind it can be reached
 * beside them. Where nothing is drawn, any other frame is meant before the book's text.
 */
export function frameAt(
  views: readonly FrameView[],
  point: PagePoint,
  isOnLetter: (view: FrameView) => boolean,
): FrameView | undefined {
  const under = framesAt(views, point);
  return (
    under.find((view) => view.content.kind === "image" || view.content.kind === "shape" || isOnLetter(view)) ??
    under.find(({ content }) => content.kind !== "story") ??
    under[0] ??
    framesAt(views, point, BESIDE_MM).find(({ content }) => content.kind === "story")
  );
}

/** Whoever presses before the first letter of a line easily presses beside the book's text. */
const BESIDE_MM = 2;

/** The next frame below one, and from the lowest the uppermost again. */
export function frameBelow(
  views: readonly FrameView[],
  point: PagePoint,
  id: string | undefined,
): FrameView | undefined {
  const under = framesAt(views, point).filter(({ content }) => content.kind !== "story");
  return under[(under.findIndex((view) => view.id === id) + 1) % under.length];
}

/** The one drawn last comes first. */
function framesAt(views: readonly FrameView[], { x, y }: PagePoint, around = 0): readonly FrameView[] {
  const isIn = (place: number, start: number, length: number) =>
    place >= start - around && place <= start + length + around;
  return views.filter((it) => isIn(x, it.x, it.width) && isIn(y, it.y, it.height)).reverse();
}

/** Whether a letter of a frame stands under a point of the window. */
export function isLetterAt(frame: Element | null, clientX: number, clientY: number): boolean {
  const range = document.createRange();
  return (frame ? textNodesOf(frame) : []).some(({ node }) => {
    range.selectNodeContents(node);
    return [...range.getClientRects()].some(
      ({ left, right, top, bottom }) => clientX >= left && clientX <= right && clientY >= top && clientY <= bottom,
    );
  });
}
