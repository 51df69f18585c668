import type { KeyboardEvent } from "react";

/**
 * For the `onKeyDown` of a group of buttons: the arrows, Home and End go from one to the next, and from the last to the first.
 * Gives back the button that now has the keyboard, or undefined when the key was another one.
 */
export function moveFocus(event: KeyboardEvent<HTMLElement>): HTMLButtonElement | undefined {
  const buttons = [...event.currentTarget.querySelectorAll<HTMLButtonElement>("button:not(:disabled, select > *)")];
  const current = buttons.findIndex((button) => button.matches(":focus"));
  const place = placeFor(event.key, current, buttons.length);
  const next = place === undefined ? undefined : buttons[place];
  if (!next) return undefined;
  event.preventDefault();
  next.focus();
  return next;
}

function placeFor(key: string, current: number, count: number): number | undefined {
  switch (key) {
    case "ArrowRight":
    case "ArrowDown":
      return (current + 1) % count;
    case "ArrowLeft":
    case "ArrowUp":
      return current <= 0 ? count - 1 : current - 1;
    case "Home":
      return 0;
    case "End":
      return count - 1;
    default:
      return undefined;
  }
}
