import { useRef } from "react";
import { isInTextBox, keepPress, useWindowKeys } from "./useWindowKeys";

/**
 * Enter leads from a button or a row into the author's text. Held a moment too long it would go on there, and write an empty
 * paragraph each time.
 */
export function useHeldEnter(): void {
  const first = useRef<KeyboardEvent | null>(null);
  useWindowKeys("first", (press) => {
    if (!press.repeat) first.current = press;
    else if (press.key === "Enter" && first.current && !isInTextBox(first.current)) {
      if (press.target !== first.current.target) keepPress(press);
    }
  });
}
