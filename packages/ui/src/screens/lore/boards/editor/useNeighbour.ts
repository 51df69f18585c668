import { takeFreeKeyboard } from "@marlevo/kit";
import { type RefObject, useLayoutEffect, useRef } from "react";

/** Whoever removes the chosen thing goes on at the one that takes its place in the list. */
export function useNeighbour(list: RefObject<HTMLElement | null>, chosenPlace: number, count: number): void {
  const before = useRef({ chosenPlace, count });
  useLayoutEffect(() => {
    const { chosenPlace: removed, count: countBefore } = before.current;
    before.current = { chosenPlace, count };
    if (chosenPlace >= 0 || removed < 0 || count >= countBefore) return;
    takeFreeKeyboard(list.current?.querySelectorAll("button")[Math.min(removed, count - 1)] ?? null);
  }, [list, chosenPlace, count]);
}
