import type { Flow, StoryCaret } from "@marlevo/layout-engine";
import { useEffect, useEffectEvent, useRef } from "react";
import { textStartOn } from "./textStartOn";

/** So long a page stays before the author reads it, rather than leafing on. */
const REST_MS = 300;

/** Tells where the text of a page begins that the author has turned to. Where somebody writes, the caret tells more. */
export function useReadPlace(flow: Flow, page: number, isWriting: boolean, onRead: (place: StoryCaret) => void): void {
  const known = useRef(page);
  const tell = useEffectEvent(() => {
    const start = textStartOn(flow, page);
    if (!start) return;
    known.current = page;
    onRead(start);
  });
  const isThere = flow.blocks.length > 0;
  useEffect(() => {
    if (isWriting) known.current = page;
    if (known.current === page || !isThere) return;
    const timer = setTimeout(() => tell(), REST_MS);
    return () => clearTimeout(timer);
  }, [page, isWriting, isThere]);
}
