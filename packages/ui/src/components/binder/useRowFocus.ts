import { type BinderNode, type BinderRow, isDeleted } from "@marlevo/core";
import { type FocusEvent, type RefObject, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import { rowAround, rowWithId } from "./rowElements";

/**
 * Which row has the keyboard. When it goes, into the trash or out of it, the row that takes its place gets the keyboard;
 * when its name was changed, it has the keyboard again.
 */
export function useRowFocus(
  tree: RefObject<HTMLElement | null>,
  rows: readonly BinderRow[],
  places: ReadonlyMap<string, number>,
) {
  const [focused, setFocused] = useState<BinderNode | null>(null);
  const lastPlace = useRef(0);
  /** Between two rows nothing has the keyboard. Whoever took it now would also end the press that begins to drag a row. */
  const isOnItsWay = useRef(false);

  useLayoutEffect(() => {
    if (!focused) return;
    const place = places.get(focused.id) ?? -1;
    const node = rows[place]?.node;
    const isStillThere = node !== undefined && isDeleted(node) === isDeleted(focused);
    if (isStillThere) lastPlace.current = place;
    if (document.activeElement !== document.body || isOnItsWay.current) return;
    if (isStillThere) rowWithId(tree.current, focused.id)?.focus({ preventScroll: true });
    else setFocused(rows[Math.min(lastPlace.current, rows.length - 1)]?.node ?? null);
  });

  /** The row may lie far out of sight: it is drawn first. */
  function focusRow(node: BinderNode): void {
    flushSync(() => setFocused(node));
    const row = rowWithId(tree.current, node.id);
    row?.focus({ preventScroll: true });
    row?.scrollIntoView({ block: "nearest" });
  }

  function nodeAround(target: EventTarget | null): BinderNode | null {
    const row = target && rowAround(target);
    return (row && rows[Number(row.dataset.place)]?.node) ?? null;
  }

  const focusHandlers = {
    onFocus({ target }: FocusEvent): void {
      isOnItsWay.current = false;
      setFocused(nodeAround(target));
    },
    onBlur({ relatedTarget }: FocusEvent): void {
      const next = nodeAround(relatedTarget);
      isOnItsWay.current = next !== null;
      setFocused(next);
    },
  };
  return { focusedId: focused?.id, focusRow, focusHandlers };
}
