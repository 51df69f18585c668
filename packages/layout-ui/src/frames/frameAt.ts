import type { FrameView } from "@marlevo/layout-engine";

interface PagePoint {
  readonly x: number;
  readonly y: number;
}

/**
 * The frame under a point of a page, the one drawn last first. Where the book's text has no letter, whatever lies behind it
 * is meant: else a picture there could never be chosen again.
 */
export function frameAt(
  views: readonly FrameView[],
  { x, y }: PagePoint,
  isOnLetter: () => boolean,
): FrameView | undefined {
  const under = views.filter((it) => x >= it.x && x <= it.x + it.width && y >= it.y && y <= it.y + it.height).reverse();
  const [first] = under;
  if (first?.content.kind !== "story") return first;
  const behind = under.find(({ content }) => content.kind !== "story");
  return behind && !isOnLetter() ? behind : first;
}

/** Whether a letter of the book's text stands under a point of the window. */
export function isLetterAt(clientX: number, clientY: number): boolean {
  const position = document.caretPositionFromPoint(clientX, clientY);
  const node = position?.offsetNode;
  if (!position || !(node instanceof Text) || !node.parentElement?.closest("[data-block]")) return false;
  const range = document.createRange();
  range.setStart(node, Math.max(0, position.offset - 1));
  range.setEnd(node, Math.min(node.length, position.offset + 1));
  return [...range.getClientRects()].some(
    ({ left, right, top, bottom }) => clientX >= left && clientX <= right && clientY >= top && clientY <= bottom,
  );
}
