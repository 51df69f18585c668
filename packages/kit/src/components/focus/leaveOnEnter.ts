import type { KeyboardEvent } from "react";

/** For the `onKeyDown` of a box that keeps its text when it is left: Enter leaves it. Shift still breaks the line where there are several. */
export function leaveOnEnter(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return;
  event.preventDefault();
  event.currentTarget.blur();
}
