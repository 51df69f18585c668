import type { FocusEvent } from "react";

/** For the `onFocus` of a box that opens with a text in it: the author goes on behind the last word, not before the first. */
export function caretToEnd({ currentTarget: box }: FocusEvent<HTMLInputElement | HTMLTextAreaElement>): void {
  box.setSelectionRange(box.value.length, box.value.length);
}
