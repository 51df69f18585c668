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
  /** The page of the caret is on its way onto the screen, and the caret with it. */
  const isTurning = useRef(false);
  const follow = useEffectEvent(() => {
    if (page === null) return;
    const caret = ground.current?.querySelector(".mlv-page-marks__caret:not([hidden])");
    caret?.scrollIntoView({ block: "nearest", inline: "nearest" });
    isTurning.current = !caret && !isTurning.current;
    if (isTurning.current) turning.goTo(page);
    else if (page !== turning.page) turning.activate(page);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: any key may have moved it, and the page it is on may come later
  useLayoutEffect(() => follow(), [place, page]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the author may also turn to another page than the caret's
  useLayoutEffect(() => {
    if (isTurning.current) follow();
  }, [turning.sought]);
}
