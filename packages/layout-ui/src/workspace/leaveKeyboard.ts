import type { MouseEvent } from "react";

/** What is pressed with the pointer leaves the keyboard where it is, unless it is there to be typed in. */
export function leaveKeyboard(press: MouseEvent): void {
  if (press.target instanceof Element && !press.target.closest("input, textarea, select, label"))
    press.preventDefault();
}

/** After such a choice the pages have the keyboard again. Whoever chose with the keyboard goes on from there. */
export function isChosenByPointer(target: EventTarget): boolean {
  if (!(target instanceof Element) || target.closest('[role$="dialog"]')) return false;
  return target.matches("select, [type=checkbox]") && !target.matches(":focus-visible");
}
