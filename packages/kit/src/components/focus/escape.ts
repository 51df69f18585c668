import type { KeyboardEvent as ReactKeyboardEvent } from "react";

type Key = Pick<KeyboardEvent, "key" | "altKey" | "ctrlKey" | "metaKey" | "shiftKey">;

/**
 * For the `onKeyDown` of a box: Escape closes it and is marked as handled, so that nothing else acts on the same press.
 * Whatever inside the box already had a use for the key keeps it.
 */
export function closeOnEscape(close: () => void): (event: ReactKeyboardEvent) => void {
  return (event) => {
    if (event.defaultPrevented || event.nativeEvent.isComposing || !isPlainEscape(event)) return;
    event.preventDefault();
    event.stopPropagation();
    close();
  };
}

export function isPlainEscape(event: Key): boolean {
  return event.key === "Escape" && !event.altKey && !event.ctrlKey && !event.metaKey && !event.shiftKey;
}
