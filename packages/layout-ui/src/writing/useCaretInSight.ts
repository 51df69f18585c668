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
    if (page === null) return;
    if (!findCaret()) turning.goTo(page);
    else if (page !== turning.page) turning.activate(page);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: any key may have moved it, and the page it is on may come later
  useLayoutEffect(() => {
    follow();
    // Before anything is painted, its line may still be laid out anew and its page be turned to.
    queueMicrotask(() => findCaret()?.scrollIntoView({ block: "nearest", inline: "nearest" }));
  }, [place, page]);
}
