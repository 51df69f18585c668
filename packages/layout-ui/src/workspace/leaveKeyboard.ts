import type { MouseEvent } from "react";

/** What is pressed with the pointer leaves the keyboard where it is, unless it is there to be typed in. */
export function leaveKeyboard(press: MouseEvent): void {
  if (press.target instanceof Element && !press.target.closest("input, textarea, select, label"))
    press.preventDefault();
}
