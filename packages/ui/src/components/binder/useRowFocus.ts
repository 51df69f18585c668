import type { BinderRow } from "@marlevo/core";
import { type FocusEvent, type RefObject, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { rowAround, rowWithId } from "./rowElements";

/**
 * Which row has the keyboard. When it goes, as into the trash, the row that takes its place gets the keyboard;
 * when its name was changed, it has the keyboard again.
 */
export function useRowFocus(
  tree: RefObject<HTMLElement | null>,
  rows: readonly BinderRow[],
  places: ReadonlyMap<string, number>,
) {
  const [focusedId, setFocusedId] = useState<string | null>(null);
  const lastPlace = useRef(0);

  useLayoutEffect(() => {
    if (focusedId === null) return;
    const place = places.get(focusedId);
    if (place !== undefined) lastPlace.current = place;
    if (document.activeElement !== document.body) return;
    if (place === undefined) setFocusedId(rows[Math.min(lastPlace.current, rows.length - 1)]?.node.id ?? null);
    else rowWithId(tree.current, focusedId)?.focus({ preventScroll: true });
  });

  /** The row may lie far out of sight: it is drawn first. */
  function focusRow(id: string): void {
    flushSync(() => setFocusedId(id));
    const row = rowWithId(tree.current, id);
    row?.focus({ preventScroll: true });
    row?.scrollIntoView({ block: "nearest" });
  }

  const focusHandlers = {
    onFocus: (event: FocusEvent) => setFocusedId(rowAround(event.target)?.dataset.nodeId ?? null),
    onBlur: (event: FocusEvent) => {
      if (!event.currentTarget.contains(event.relatedTarget)) setFocusedId(null);
    },
  };
  return { focusedId, focusRow, focusHandlers };
}
