import type { Spread } from "@marlevo/layout-engine";
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";
import { useRowsInSight } from "../pages/useRowsInSight";
import { useLabels } from "../workspace/labels";
import { spreadIndexOfPage } from "./zoom";

interface SpreadListProps {
  readonly spreads: readonly Spread[];
  readonly pagePx: { readonly width: number; readonly height: number };
  /** The page that stays in the middle when the pages change their size. */
  readonly page: number;
  readonly isReached: boolean;
  readonly sought: object;
  readonly renderPage: (page: number) => ReactNode;
}

const GAP_PX = 24;

/** All spreads below each other. Only those in sight exist, and two beyond each end. */
export function SpreadList({ spreads, pagePx, page, isReached, sought, renderPage }: SpreadListProps) {
  const canvas = useRef<HTMLElement>(null);
  const rowPx = pagePx.height + GAP_PX;
  const [first, last] = useRowsInSight(canvas, rowPx, spreads.length);
  const row = spreadIndexOfPage(spreads, page);
  const isThere = isReached && spreads[row]?.includes(page);
  const isFacing = spreads.length > 1 && spreads[0]?.[0] === null;

  /** Where both pages don't fit, the one that is sought comes into the middle. */
  const centre = useEffectEvent((ground: HTMLElement) => {
    const aside = isFacing && 2 * pagePx.width > ground.clientWidth ? pagePx.width / 2 : 0;
    const isLeft = spreads[row]?.[0] === page;
    ground.scrollLeft = (ground.scrollWidth - ground.clientWidth) / 2 + (isLeft ? -aside : aside);
  });

  // Before anything is painted, or other pages would flash by.
  // biome-ignore lint/correctness/useExhaustiveDependencies: pressing a page makes it the active one and must not move it
  useLayoutEffect(() => {
    const { current } = canvas;
    if (!current || !isThere) return;
    current.scrollTop = GAP_PX + row * rowPx - (current.clientHeight - pagePx.height) / 2;
    centre(current);
  }, [sought, rowPx, isFacing, isThere]);

  // In a window made smaller it would lie beside what can be seen.
  useEffect(() => {
    const { current } = canvas;
    if (!current) return;
    let widthPx = current.clientWidth;
    const observer = new ResizeObserver(() => {
      if (current.clientWidth !== widthPx) centre(current);
      widthPx = current.clientWidth;
    });
    observer.observe(current);
    return () => observer.disconnect();
  }, []);

  return (
    <div
      // The canvas around the list gets its own ref too late for a list that comes with it.
      ref={(list) => {
        canvas.current = list?.parentElement ?? null;
      }}
      className="mlv-spreads"
      style={{ height: GAP_PX + spreads.length * rowPx, minWidth: 2 * pagePx.width }}
    >
      {spreads.slice(first, last).map((spread, index) => (
        <SpreadRow key={spread.join()} spread={spread} topPx={GAP_PX + (first + index) * rowPx}>
          {spread.map((it) =>
            it === null ? isFacing && <div key="none" style={{ width: pagePx.width }} /> : renderPage(it),
          )}
        </SpreadRow>
      ))}
    </div>
  );
}

interface SpreadRowProps {
  readonly spread: Spread;
  readonly topPx: number;
  readonly children: ReactNode;
}

function SpreadRow({ spread, topPx, children }: SpreadRowProps) {
  const { spread: label } = useLabels();
  const [first = 0, second] = spread.flatMap((page) => (page === null ? [] : [page + 1]));
  return (
    // biome-ignore lint/a11y/useSemanticElements: pages are no set of fields
    <div role="group" aria-label={label(first, second)} className="mlv-spreads__row" style={{ top: topPx }}>
      {children}
    </div>
  );
}
