import { isSame } from "@marlevo/core";
import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from "react";
import type { PageTurning } from "../canvas/usePageTurning";
import type { Writing } from "./useWriting";

/** The pages follow the caret: never more than needed, so that a line doesn't jump while it is written. */
export function useCaretInSight(
  ground: RefObject<HTMLElement | null>,
  { place, marks }: Writing,
  turning: PageTurning,
): void {
  const page = marks?.page ?? null;
  /** What the author saw when the pages last followed the caret. */
  const seen = useRef<{ readonly place: Writing["place"]; readonly page: number; readonly top: number }>(null);
  const findCaret = () => ground.current?.querySelector(".mlv-page-marks__caret:not([hidden])");
  const look = () => ({ place, page: turning.page, top: ground.current?.scrollTop ?? 0 });
  const remember = useEffectEvent(() => {
    seen.current = look();
  });
  const follow = useEffectEvent(() => {
    // Whoever has gone on to read elsewhere stays there while the text is laid out anew.
    if (seen.current?.place === place && !isSame(seen.current, look())) return;
    const isThere = Boolean(findCaret());
    if (page !== null && !isThere) turning.goTo(page);
    else if (page !== null && page !== turning.page) turning.activate(page);
    // Before anything is painted, its line may still be laid out anew and its page be turned to.
    queueMicrotask(() => {
      // A pressed line that the edge cuts off would move away under the pointer, and with it what a drag begins to select.
      if (!isThere || !marks?.isPressed) findCaret()?.scrollIntoView({ block: "nearest", inline: "nearest" });
      remember();
    });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: any key may have moved it, and the page it is on may come later
  useLayoutEffect(() => follow(), [place, page]);
}
