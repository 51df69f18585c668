import { type RefObject, useEffectEvent, useLayoutEffect } from "react";
import type { PageTurning } from "../canvas/usePageTurning";
import type { Writing } from "./useWriting";

/** The pages follow the caret: never more than needed, so that a line doesn't jump while it is written. */
export function useCaretInSight(
  ground: RefObject<HTMLElement | null>,
  { place, marks }: Writing,
  turning: PageTurning,
): void {
  const page = marks?.page ?? null;
  const findCaret = () => ground.current?.querySelector(".mlv-page-marks__caret:not([hidden])");
  const follow = useEffectEvent(() => {
    const isThere = Boolean(findCaret());
    if (page !== null && !isThere) turning.goTo(page);
    else if (page !== null && page !== turning.page) turning.activate(page);
    // A line that is cut off by the edge would move away under the pointer, and with it what a drag begins to select.
    if (isThere && marks?.isPressed) return;
    // Before anything is painted, its line may still be laid out anew and its page be turned to.
    queueMicrotask(() => findCaret()?.scrollIntoView({ block: "nearest", inline: "nearest" }));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: any key may have moved it, and the page it is on may come later
  useLayoutEffect(() => follow(), [place, page]);
}
