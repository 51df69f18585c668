import { type Flow, pageOfSlot, type StoryCaret, toPlain } from "@marlevo/layout-engine";
import { useEffect, useEffectEvent, useRef } from "react";

/** So long a page stays before the author reads it, rather than leafing on. */
const REST_MS = 300;

/** Tells where the text of a page begins that the author has turned to. Where somebody writes, the caret tells more. */
export function useReadPlace(
  { blocks, plan, slots }: Flow,
  page: number,
  isWriting: boolean,
  onRead: (place: StoryCaret) => void,
): void {
  const known = useRef(page);
  const tell = useEffectEvent(() => {
    const first = slots.find((slot, index) => slot.length > 0 && pageOfSlot(plan, index) === page)?.[0];
    if (!first) return;
    known.current = page;
    onRead({ blockId: first.block.id, offset: toPlain(first.block.text, first.start) });
  });
  const isThere = blocks.length > 0;
  useEffect(() => {
    if (isWriting) known.current = page;
    if (known.current === page || !isThere) return;
    const timer = setTimeout(() => tell(), REST_MS);
    return () => clearTimeout(timer);
  }, [page, isWriting, isThere]);
}
