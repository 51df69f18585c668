import { useEffect, useEffectEvent } from "react";
import { isPlainEscape } from "./escape";

/**
 * Hears every key press in the window, wherever the keyboard is: before everything else in the page, or after it.
 * What has a use for a press only on its own screen hears it in the middle, before what the whole window does with it.
 */
export function useWindowKeys(when: "first" | "middle" | "last", onPress: (press: KeyboardEvent) => void): void {
  const hear = useEffectEvent(onPress);
  useEffect(() => {
    const listener = (press: KeyboardEvent) => {
      if (!press.isComposing) hear(press);
    };
    const place = when === "middle" ? document : window;
    const listening = new AbortController();
    place.addEventListener("keydown", listener as EventListener, {
      capture: when === "first",
      signal: listening.signal,
    });
    return () => listening.abort();
  }, [when]);
}

/**
 * Escape on a drawing, wherever the keyboard is, unless a box has its own use for it. It lets go of what is chosen and
 * never leads away: whoever has just named something would else be back in the novel.
 */
export function useEscapeOnDrawing(letGo: () => void): void {
  useWindowKeys("middle", (press) => {
    const isTaken = isInTextBox(press) || isInDialog(press) || press.target instanceof HTMLSelectElement;
    if (press.defaultPrevented || !isPlainEscape(press) || isTaken) return;
    keepPress(press);
    letGo();
  });
}

/** Nothing else in the page hears of the press. */
export function keepPress(press: KeyboardEvent): void {
  press.preventDefault();
  press.stopImmediatePropagation();
}

/** A box for text has uses of its own for most keys, and its own way back. */
export function isInTextBox({ target }: KeyboardEvent): boolean {
  if (!(target instanceof HTMLElement)) return false;
  return target.isContentEditable || target.matches("textarea, input:not([type=range], [type=checkbox], [type=radio])");
}

/** Only the dialog that lies over everything else has a use for the press. */
export function isInDialog({ target }: KeyboardEvent): boolean {
  return target instanceof Element && target.closest('[aria-modal="true"]') !== null;
}
