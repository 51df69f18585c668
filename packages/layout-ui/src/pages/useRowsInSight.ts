import { type RefObject, useLayoutEffect, useState } from "react";
import { flushSync } from "react-dom";

const BEYOND = 2;

/** Which rows of a long list can be seen, and two beyond each end: from the first one to the one behind the last. */
export function useRowsInSight(ground: RefObject<HTMLElement | null>, rowPx: number, count: number) {
  const [sight, setSight] = useState({ top: 0, height: 900 });
  const rows = ({ top, height }: typeof sight) =>
    [
      Math.max(0, Math.min(count, Math.floor(top / rowPx)) - BEYOND),
      Math.min(count, Math.ceil((top + height) / rowPx) + BEYOND),
    ] as const;

  // biome-ignore lint/correctness/useExhaustiveDependencies: rows of another height are others
  useLayoutEffect(() => {
    const { current } = ground;
    if (!current) return;
    let shown = rows(sight).join();
    const look = () => {
      const next = { top: current.scrollTop, height: current.clientHeight || 900 };
      if (rows(next).join() === shown) return;
      shown = rows(next).join();
      flushSync(() => setSight(next)); // drawn in the frame that scrolls, or the ground would show
    };
    const observer = new ResizeObserver(look);
    observer.observe(current);
    current.addEventListener("scroll", look, { passive: true });
    return () => {
      observer.disconnect();
      current.removeEventListener("scroll", look);
    };
  }, [ground, rowPx, count]);

  return rows(sight);
}
