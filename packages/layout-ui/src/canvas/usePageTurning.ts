import { type Spread, spreadsOf } from "@marlevo/layout-engine";
import { useMemo, useState } from "react";
import { clampPage } from "./zoom";

/** Where the author is in the book. */
export interface PageTurning {
  readonly count: number;
  /** The active page, from 0. */
  readonly page: number;
  /** The page that was turned to, also while the text hasn't reached it yet. */
  readonly chosen: number;
  /** false while the text is still on its way to the page of last time. */
  readonly isReached: boolean;
  readonly spreads: readonly Spread[];
  readonly view: "spreads" | "page";
  /** Another object each time the active page is to be brought into sight. */
  readonly sought: object;
  readonly setView: (view: PageTurning["view"]) => void;
  /** Makes a page the active one and brings it into sight. It may be one that is just being added. */
  readonly goTo: (page: number, isAdded?: boolean) => void;
  /** Makes a page the active one where it is. */
  readonly activate: (page: number) => void;
}

export function usePageTurning(
  count: number,
  facing: boolean,
  { initialPage = 0, isGrowing = false }: { readonly initialPage?: number | undefined; readonly isGrowing?: boolean },
): PageTurning {
  // A page from last time may lie behind those that the text has reached so far.
  const [current, setCurrent] = useState(() => Math.max(0, Math.floor(initialPage)));
  const [view, setView] = useState<PageTurning["view"]>("spreads");
  const [sought, setSought] = useState<object>(() => ({}));
  const spreads = useMemo(() => spreadsOf(count, facing), [count, facing]);
  return {
    count,
    page: clampPage(current, count),
    chosen: current,
    isReached: current < count || !isGrowing,
    spreads,
    view,
    sought,
    setView,
    goTo(page, isAdded = false) {
      setCurrent(clampPage(page, isAdded ? count + 1 : count));
      setSought({});
    },
    activate: setCurrent,
  };
}
