import type { Editor } from "@tiptap/core";
import { useEffect } from "react";

/**
 * Whoever presses a button while writing writes on. With the keyboard at the button the next letters would go nowhere, and a
 * space would press it again. A panel that hangs on its button needs it, for Escape and Tab.
 */
export function useKeyboardStays(editor: Editor | null): void {
  useEffect(() => {
    const onMouseDown = (press: MouseEvent) => {
      const button = press.target instanceof Element && press.target.closest("button:not([aria-expanded])");
      if (button && editor?.view.hasFocus()) press.preventDefault();
    };
    window.addEventListener("mousedown", onMouseDown);
    return () => window.removeEventListener("mousedown", onMouseDown);
  }, [editor]);
}
