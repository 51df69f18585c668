import { type RefObject, useLayoutEffect } from "react";

/** A box that opens with a text in it takes the keyboard behind the last word, where the author goes on. */
export function useCaretAtEnd(ref: RefObject<HTMLInputElement | HTMLTextAreaElement | null>): void {
  useLayoutEffect(() => {
    const box = ref.current;
    if (!box) return;
    box.focus();
    box.setSelectionRange(box.value.length, box.value.length);
    box.scrollTop = box.scrollHeight;
  }, [ref]);
}
