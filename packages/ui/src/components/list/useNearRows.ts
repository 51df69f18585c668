import { scrollerAround } from "@marlevo/kit";
import { defaultRangeExtractor, measureElement, useVirtualizer } from "@tanstack/react-virtual";
import { type FocusEvent, useCallback, useLayoutEffect, useRef, useState } from "react";
import "./LongList.css";

export interface NearRowsOptions {
  /** Of everything in the list, in its order. The same array for as long as it says the same. */
  readonly ids: readonly string[];
  /** About. What is drawn is measured. */
  readonly rowHeightPx: number;
  /** Stays on the page also out of sight, because the keyboard comes in there. */
  readonly stopId?: string | null | undefined;
}

export interface NearItem {
  readonly place: number;
  readonly row: number;
  readonly top: number;
  /** Where the list is a grid, which lays several side by side. */
  readonly column: number;
}

const BEYOND_PX = 400;

/**
 * What of a long list is near the view. Beside it stay on the page: whatever had the keyboard last, with the text that is being
 * written there, its neighbours, and both ends. So Tab, the arrows, Home and End find the way as if all were there.
 * The items lie in an element with the class "mlv-long-list", and tell their row as `data-index` to `measure`.
 */
export function useNearRows<List extends HTMLElement>({ ids, rowHeightPx, stopId }: NearRowsOptions) {
  const list = useRef<List>(null);
  const scroller = useRef<Element>(null);
  const [ground, setGround] = useState({ topPx: 0, columns: 1, gapPx: 0 });
  const { topPx, columns, gapPx } = ground;
  const [focusedId, setFocusedId] = useState<string | null>(null);

  // What stands above the list moves it without a word. Each scrolling begins with a drawing, so it is always looked at in time.
  useLayoutEffect(() => {
    if (!list.current) return;
    scroller.current = scrollerAround(list.current);
    const now = groundOf(list.current, scroller.current);
    if (now.topPx !== topPx || now.columns !== columns || now.gapPx !== gapPx) setGround(now);
  });

  const count = Math.ceil(ids.length / columns);
  const rowOf = (id: string | null | undefined) => (id ? Math.floor(ids.indexOf(id) / columns) : -1);
  const focused = rowOf(focusedId);
  const held = [0, rowOf(stopId), ...(focused < 0 ? [] : [focused - 1, focused, focused + 1]), count - 1];
  const virtualizer = useVirtualizer<Element, HTMLElement>({
    count,
    gap: gapPx,
    scrollMargin: topPx,
    estimateSize: () => rowHeightPx,
    measureElement: columns === 1 ? measureElement : heightOfRow,
    getItemKey: useCallback((row: number) => ids[row * columns] ?? row, [ids, columns]),
    overscan: Math.ceil(BEYOND_PX / rowHeightPx),
    initialRect: { width: 0, height: 900 },
    getScrollElement: () => scroller.current,
    rangeExtractor: (range) =>
      [...new Set([...defaultRangeExtractor(range), ...held])]
        .filter((row) => row >= 0 && row < count)
        .sort((a, b) => a - b),
  });

  // Nothing tells when another item of a row grows, or comes to stand in it.
  useLayoutEffect(() => {
    if (columns === 1 || virtualizer.isScrolling) return;
    for (const { index } of virtualizer.getVirtualItems()) {
      virtualizer.measureElement(list.current?.querySelector<HTMLElement>(inRow(index)) ?? null);
    }
  });

  return {
    items: virtualizer.getVirtualItems().flatMap(({ index, start }) =>
      Array.from({ length: Math.min(columns, ids.length - index * columns) }, (_, column): NearItem => {
        return { place: index * columns + column, row: index, top: start - topPx, column };
      }),
    ),
    measure: virtualizer.measureElement,
    isScrolling: virtualizer.isScrolling,
    listProps: {
      ref: list,
      style: { height: virtualizer.getTotalSize() },
      onFocus({ target }: FocusEvent): void {
        const item = target.closest<HTMLElement>("[data-index]");
        if (item) setFocusedId(ids[Number(item.dataset.index) * columns] ?? null);
      },
    },
  };
}

/** Of items side by side the highest decides. */
function heightOfRow({ dataset, parentElement }: HTMLElement): number {
  const items = parentElement?.querySelectorAll<HTMLElement>(inRow(dataset.index)) ?? [];
  return Math.max(...Array.from(items, ({ offsetHeight }) => offsetHeight));
}

const inRow = (row: number | string | undefined) => `:scope > [data-index="${row}"]`;

function groundOf(list: Element, scroller: Element) {
  const { gridTemplateColumns, rowGap } = getComputedStyle(list);
  const { top } = scroller.getBoundingClientRect();
  return {
    topPx: Math.round(list.getBoundingClientRect().top - top + scroller.scrollTop),
    columns: gridTemplateColumns === "none" ? 1 : gridTemplateColumns.split(" ").length,
    gapPx: Number.parseFloat(rowGap) || 0,
  };
}
