import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from "react";

import { isPlainEscape } from "./escape";
import { sendKeyboardHome } from "./keyboardHome";
import { type FocusHolder, rememberFocus } from "./rememberFocus";
import { useHeldKeyboard } from "./useHeldKeyboard";

export interface ModalFocus {
  /** What takes the keyboard on opening; otherwise the first control of the box. */
  readonly initialFocus?: RefObject<HTMLElement | null> | undefined;
  /** Left out while the box may not be closed. */
  readonly onEscape?: (() => void) | undefined;
}

/**
 * The keyboard of a modal box: it goes into the box on opening, stays there, and on closing goes back to where it was.
 * Escape reaches only the uppermost box, and only when nothing inside it had a use for the key.
 */
export function useModalFocus(box: RefObject<HTMLElement | null>, { initialFocus, onEscape }: ModalFocus): void {
  // Asked while drawing: a field with autoFocus takes the keyboard before any effect runs. When a box opened from
  // another one closes after it, the keyboard goes back to where that one had it from.
  const [holders] = useState(() => [rememberFocus(), ...(openBoxes.at(-1)?.holders ?? [])]);

  useLayoutEffect(() => {
    if (!box.current || box.current.contains(document.activeElement)) return;
    if (initialFocus?.current) initialFocus.current.focus();
    else focusEdge(box.current, "first");
  }, [box, initialFocus]);

  // Given back only after the page is drawn again: what lies behind may have been inert until then.
  useEffect(() => {
    const opened = { box, holders };
    openBoxes.push(opened);
    return () => {
      openBoxes.splice(openBoxes.indexOf(opened), 1);
      if (document.activeElement !== document.body || holders.some((holder) => holder.takeBack())) return;
      sendKeyboardHome(); // what had the keyboard is gone, as an editor is whose scene got another text meanwhile
    };
  }, [box, holders]);

  useHeldKeyboard(box);

  const onKeyDown = useEffectEvent((event: KeyboardEvent) => {
    if (event.defaultPrevented || event.isComposing || openBoxes.at(-1)?.box !== box || !box.current) return;
    if (isPlainEscape(event) && onEscape) {
      event.preventDefault();
      onEscape();
    } else if (event.key === "Tab" && document.activeElement === document.body) {
      event.preventDefault(); // the control that had the keyboard was disabled or is gone
      focusEdge(box.current, event.shiftKey ? "last" : "first");
    }
  });
  // A text behind that finishes loading may ask for the keyboard. The next frame tells whether the box was closing.
  const onFocusIn = useEffectEvent(({ relatedTarget: before }: FocusEvent) => {
    requestAnimationFrame(() => {
      const now = document.activeElement;
      if (openBoxes.at(-1)?.box !== box || !box.current || box.current.contains(now)) return;
      if (!now?.matches(CONTROLS)) return; // the host of a closed shadow tree, such as the right-click menu, lies above
      if (before instanceof HTMLElement && box.current.contains(before)) before.focus();
      else focusEdge(box.current, "first");
    });
  });

  useEffect(() => {
    document.addEventListener("keydown", onKeyDown);
    document.addEventListener("focusin", onFocusIn);
    return () => {
      document.removeEventListener("keydown", onKeyDown);
      document.removeEventListener("focusin", onFocusIn);
    };
  }, []);
}

/** Focuses the first or the last control of a box, or the box itself when it has none. */
export function focusEdge(box: HTMLElement, edge: "first" | "last"): void {
  const controls = [...box.querySelectorAll<HTMLElement>(CONTROLS)].filter((control) => control.tabIndex >= 0);
  if (edge === "last") controls.reverse();
  const taken = controls.some((control) => {
    control.focus(); // a disabled or hidden one refuses
    return document.activeElement === control;
  });
  if (!taken) box.focus();
}

const CONTROLS = "a[href], button, input, select, textarea, summary, [tabindex], [contenteditable]";

interface OpenBox {
  readonly box: RefObject<HTMLElement | null>;
  /** Who had the keyboard before, the latest first. */
  readonly holders: readonly FocusHolder[];
}

/** The uppermost last. */
const openBoxes: OpenBox[] = [];
