import { closeOnEscape, useKept } from "@marlevo/kit";
import { useRef } from "react";

/** A box that takes the place of a text while the author changes it. `onDone` hears once: what is in it when it is left, or null for Escape. */
export function useBoxInPlace<Box extends HTMLInputElement | HTMLTextAreaElement>(
  onDone: (text: string | null) => void,
) {
  const isDone = useRef(false);
  const kept = useKept<Box>(({ value }) => finish(value));

  // Taking the box away makes it lose the keyboard, which must not bring back what Escape has refused.
  function finish(text: string | null): void {
    if (isDone.current) return;
    isDone.current = true;
    onDone(text);
  }

  return { finish, box: { ...kept, autoFocus: true, onKeyDown: closeOnEscape(() => finish(null)) } };
}
