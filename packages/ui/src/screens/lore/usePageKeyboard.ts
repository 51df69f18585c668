import { takeFreeKeyboard } from "@marlevo/kit";
import { type RefObject, useLayoutEffect, useRef } from "react";

/** For a page from which things go away, sometimes with the button that had the keyboard: the page takes it then. */
export function usePageKeyboard(): RefObject<HTMLElement | null> {
  const page = useRef<HTMLElement>(null);
  useLayoutEffect(() => takeFreeKeyboard(page.current));
  return page;
}
