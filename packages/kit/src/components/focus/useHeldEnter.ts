import { useRef } from "react";
import { isInTextBox, keepPress, useWindowKeys } from "./useWindowKeys";

/**
 * Enter leads from a button, a row or a name just given into the author's text. Held a moment too long it would go on there,
 * and write an empty paragraph each time.
 */
export function useHeldEnter(): void {
  const first = useRef<KeyboardEvent | null>(null);
  useWindowKeys("first", (press) => {
    if (!press.repeat) first.current = press;
    else if (press.key === "Enter" && first.current && !writesLines(first.current)) {
      if (press.target !== first.current.target) keepPress(press);
    }
  });
}

/** A text may get another box while the author holds the key in it. */
function writesLines(press: KeyboardEvent): boolean {
  return isInTextBox(press) && !(press.target instanceof HTMLInputElement);
}
