import type { Editor } from "@tiptap/core";
import { type RefObject, useEffect, useLayoutEffect } from "react";
import { useWorkspace } from "../../state/workspace";

/** What the author has before their eyes stays there while the screen changes around it. */
export function useTextStaysPut(page: RefObject<HTMLElement | null>, editor: Editor | null): void {
  // A bar that comes or goes above the text takes its height from the page. At the top it pushes the text down: a short
  // text would be gone otherwise.
  useLayoutEffect(() => {
    const element = page.current;
    if (!element) return;
    let { top } = element.getBoundingClientRect();
    const observer = new ResizeObserver(() => {
      const before = top;
      top = element.getBoundingClientRect().top;
      if (element.scrollTop > 0) element.scrollTop += top - before;
    });
    observer.observe(element);
    return () => observer.disconnect();
  }, [page]);

  // A column that comes or goes beside the text breaks all its lines anew.
  useEffect(() => {
    const element = page.current;
    if (!element || !editor) return;
    const caretTop = () =>
      editor.view.coordsAtPos(editor.state.selection.head).top - element.getBoundingClientRect().top;
    return useWorkspace.subscribe((now, before) => {
      if (now.inspectorOpen === before.inspectorOpen && now.immersive === before.immersive) return;
      const top = caretTop();
      if (top < 0 || top > element.clientHeight) return;
      requestAnimationFrame(() => {
        if (!editor.isDestroyed) element.scrollTop += caretTop() - top;
      });
    });
  }, [page, editor]);
}
