import type { Editor } from "@tiptap/core";
import { useEffect } from "react";
import { isWriting } from "../../state/writeFocus";

/**
 * Whoever presses a button while writing, or chooses from a list, writes on. With the keyboard there the next letters would go
 * nowhere or choose something else, and a space would press the button again. A panel that hangs on its button needs it, for
 * Escape and Tab.
 */
export function useKeyboardStays(editor: Editor | null): void {
  useEffect(() => {
    const listening = new AbortController();
    const { signal } = listening;
    let list: Element | null = null;

    const onMouseDown = (press: MouseEvent) => {
      if (!(press.target instanceof Element) || !isWriting()) return;
      list = press.target.closest("select");
      if (!list && press.target.closest("button:not([aria-expanded])")) press.preventDefault();
    };
    const onFocusIn = ({ target, relatedTarget: before }: FocusEvent) => {
      if (target !== list || !(before instanceof HTMLOptionElement)) return; // else the list is about to open
      list = null;
      editor?.view.focus();
    };
    window.addEventListener("mousedown", onMouseDown, { signal });
    window.addEventListener("focusin", onFocusIn, { signal });
    return () => listening.abort();
  }, [editor]);
}
