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
    const { signal } = listening;
    const first = { capture: true, signal };
    /** What the page takes to have the keyboard. */
    let holder: EventTarget | null = null;

    const onFocusOut = (event: FocusEvent) => {
      if (event.target !== document.activeElement) return; // it was really left
      event.stopImmediatePropagation();
      saveBoxes({ isClosing: false });
    };
    const onFocusIn = (event: FocusEvent) => {
      const { target } = event;
      if (target === holder) event.stopImmediatePropagation();
      // A dialog may have opened meanwhile, and the engine told nobody that it took the keyboard.
      else holder?.dispatchEvent(new FocusEvent("focusout", { bubbles: true, relatedTarget: target }));
    };
    window.addEventListener("focusout", onFocusOut, first);
    window.addEventListener("focusin", onFocusIn, first);
    window.addEventListener("focusout", () => (holder = null), { signal });
    window.addEventListener("focusin", ({ target }) => (holder = target), { signal });
    return () => listening.abort();
  }, []);
}
