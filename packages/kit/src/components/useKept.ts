import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from "react";

/**
 * Keeps what the author typed into a box when they leave it, and also when the box goes away around the caret:
 * the engine tells nobody then that it was left.
 */
export function useKept<Box extends HTMLInputElement | HTMLTextAreaElement>(keep: (box: Box) => void) {
  const ref: RefObject<Box | null> = useRef(null);
  const keepLatest = useEffectEvent(keep);
  useLayoutEffect(() => {
    const box = ref.current;
    return () => {
      if (box) keepLatest(box);
    };
  }, []);
  return { ref, onBlur: () => ref.current && keep(ref.current) };
}
