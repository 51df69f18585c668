import { useEffect, useEffectEvent } from "react";

/** Hears every key press in the window, wherever the keyboard is: before everything else in the page, or after it. */
export function useWindowKeys(when: "first" | "last", onPress: (press: KeyboardEvent) => void): void {
  const hear = useEffectEvent(onPress);
  useEffect(() => {
    const listener = (press: KeyboardEvent) => {
      if (!press.isComposing) hear(press);
    };
    window.addEventListener("keydown", listener, when === "first");
    return () => window.removeEventListener("keydown", listener, when === "first");
  }, [when]);
}

/** Nothing else in the page hears of the press. */
export function keepPress(press: KeyboardEvent): void {
  press.preventDefault();
  press.stopImmediatePropagation();
}

/** Only the dialog that lies over everything else has a use for the press. */
export function isInDialog({ target }: KeyboardEvent): boolean {
  return target instanceof Element && target.closest('[aria-modal="true"]') !== null;
}
