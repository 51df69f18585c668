import { closeOnEscape, useKept } from "@marlevo/kit";
import { useRef } from "react";

/**
 * A box that takes the place of a text while the author changes it. `onDone` hears once: what is in it when it is left, or null
 * for Escape. `onSave` hears what was written so far, while the author stays there.
 */
export function useBoxInPlace<Box extends HTMLInputElement | HTMLTextAreaElement>(
  onDone: (text: string | null) => void,
  onSave?: (text: string) => void,
) {
  const isDone = useRef(false);
  const kept = useKept<Box>(
    ({ value }) => finish(value),
    onSave && (({ value, defaultValue }) => value !== defaultValue && onSave(value)),
  );

  // Taking the box away makes it lose the keyboard, which must not bring back what Escape has refused.
  function finish(text: string | null): void {
    if (isDone.current) return;
    isDone.current = true;
    onDone(text);
  }

  return { finish, box: { ...kept, autoFocus: true, onKeyDown: closeOnEscape(() => finish(null)) } };
}
