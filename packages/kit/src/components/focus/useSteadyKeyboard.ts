import { useEffect } from "react";
import { saveBoxes } from "../useKept";

/**
 * Whoever looks something up in another window comes back to write on. The engine tells the page that the box was left and
 * entered anew, and it would close meanwhile, or select its text for the next letter to replace. So the page hears of neither;
 * only what was typed is saved.
 */
export function useSteadyKeyboard(): void {
  useEffect(() => {
    const listening = new AbortController();
    const first = { capture: true, signal: listening.signal };
    let waiting: EventTarget | null = null;

    const onFocusOut = (event: FocusEvent) => {
      if (event.target !== document.activeElement) return; // it was really left
      event.stopImmediatePropagation();
      waiting = event.target;
      saveBoxes({ isClosing: false });
    };
    const onFocusIn = (event: FocusEvent) => {
      const [left, entered] = [waiting, event.target];
      waiting = null;
      if (left === entered) event.stopImmediatePropagation();
      // A dialog may have opened meanwhile, and the engine told nobody that it took the keyboard.
      else left?.dispatchEvent(new FocusEvent("focusout", { bubbles: true, relatedTarget: entered }));
    };
    window.addEventListener("focusout", onFocusOut, first);
    window.addEventListener("focusin", onFocusIn, first);
    return () => listening.abort();
  }, []);
}
