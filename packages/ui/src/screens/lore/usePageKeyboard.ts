import { takeFreeKeyboard } from "@marlevo/kit";
import { type RefObject, useEffect, useRef } from "react";

/** For a page from which things go away, sometimes with the button that had the keyboard: the page takes it then. */
export function usePageKeyboard(): RefObject<HTMLElement | null> {
  const page = useRef<HTMLElement>(null);
  // Not at once: a field that is left saves its text and draws the page anew before the next field has the keyboard.
  useEffect(() => {
    const frame = requestAnimationFrame(() => takeFreeKeyboard(page.current));
    return () => cancelAnimationFrame(frame);
  });
  return page;
}
