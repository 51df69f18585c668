import { type RefObject, useEffectEvent, useLayoutEffect, useRef } from "react";

const boxes = new Set<(isClosing: boolean) => void>();

/** Saves what was typed into any box, and leaves none. What only counts when it is whole is saved once everything closes. */
export function saveBoxes({ isClosing }: { readonly isClosing: boolean }): void {
  for (const saveBox of [...boxes]) saveBox(isClosing);
}

/**
 * Keeps what the author typed into a box when they leave it, and also when the box goes away around the caret:
 * the engine tells nobody then that it was left. `save` keeps what stands there so far, while the author stays in it. It is
 * left out where that would be something else, as half a number is.
 */
export function useKept<Box extends HTMLInputElement | HTMLTextAreaElement>(
  keep: (box: Box) => void,
  save?: (box: Box) => void,
) {
  const ref: RefObject<Box | null> = useRef(null);
  const keepLatest = useEffectEvent(keep);
  const saveLatest = useEffectEvent((box: Box, isClosing: boolean) => (save ?? (isClosing ? keep : null))?.(box));
  useLayoutEffect(() => {
    const box = ref.current;
    if (!box) return;
    const saveBox = (isClosing: boolean) => saveLatest(box, isClosing);
    boxes.add(saveBox);
    return () => {
      boxes.delete(saveBox);
      keepLatest(box);
    };
  }, []);
  return { ref, onBlur: () => ref.current && keep(ref.current) };
}
