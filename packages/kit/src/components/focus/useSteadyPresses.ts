import { useEffect } from "react";

/**
 * A box that is left saves what was typed there, and the button that the author pressed to leave it may move away before they let go.
 * The engine then finds something else under the pointer and tells the button nothing.
 */
export function useSteadyPresses(): void {
  useEffect(() => {
    const listening = new AbortController();
    const first = { capture: true, signal: listening.signal };
    let pressed: HTMLElement | null = null;
    let place = new DOMRect();

    const onPointerDown = ({ target }: PointerEvent) => {
      pressed = target instanceof Element ? target.closest("button, label, summary") : null;
      if (pressed) place = pressed.getBoundingClientRect();
    };
    const onClick = (click: MouseEvent) => {
      const button = pressed;
      pressed = null;
      if (!button || click.detail === 0 || button.contains(click.target as Node) || !holds(place, click)) return;
      click.preventDefault();
      click.stopImmediatePropagation();
      button.click();
    };
    window.addEventListener("pointerdown", onPointerDown, first);
    window.addEventListener("click", onClick, first);
    return () => listening.abort();
  }, []);
}

/** Whoever lets go beside the button has thought better of it. */
function holds({ left, right, top, bottom }: DOMRect, { clientX, clientY }: MouseEvent): boolean {
  return clientX >= left && clientX <= right && clientY >= top && clientY <= bottom;
}
