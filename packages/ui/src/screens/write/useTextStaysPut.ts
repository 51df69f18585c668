import type { Editor } from "@tiptap/core";
import { type CSSProperties, type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef } from "react";

interface Sight {
  /** Of the page, in the window. */
  readonly top: number;
  readonly height: number;
  /** The line with the caret, from the top of the page. */
  readonly line: number | null;
}

/** So near the lower edge the line being written is not left when the page gets shorter. */
const EDGE_PX = 72;

/**
 * The line being written stays where it is while the window, a column beside it or the look of the text breaks all lines anew.
 * While it is out of sight, the text does.
 */
export function useTextStaysPut(page: RefObject<HTMLElement | null>, editor: Editor | null, look: CSSProperties): void {
  const seen = useRef<Sight | null>(null);

  const see = useEffectEvent((): Sight | null => {
    if (!page.current) return null;
    const { top, height } = page.current.getBoundingClientRect();
    const caret = editor && !editor.isDestroyed && editor.view.coordsAtPos(editor.state.selection.head);
    return { top, height, line: caret ? caret.top - top : null };
  });

  const putBack = useEffectEvent(() => {
    const [before, now, element] = [seen.current, see(), page.current];
    if (before && now && element) {
      // A bar above the text takes its height from the page. At the top it pushes the text down: a short text would be gone otherwise.
      const barHeight = element.scrollTop > 0 ? now.top - before.top : 0;
      const isLineInSight = before.line !== null && before.line >= 0 && before.line < before.height;
      if (before.line === null || now.line === null || !isLineInSight) element.scrollTop += barHeight;
      else element.scrollTop += now.line - Math.min(before.line - barHeight, now.height - EDGE_PX);
    }
    seen.current = see();
  });

  useEffect(() => {
    const element = page.current;
    if (!element) return;
    let planned = 0;
    function remember(): void {
      planned ||= requestIdleCallback(
        () => {
          planned = 0;
          seen.current = see();
        },
        { timeout: 200 }, // a busy computer may have no idle moment before the window changes
      );
    }
    seen.current = null;
    const observer = new ResizeObserver(() => putBack());
    observer.observe(element);
    element.addEventListener("scroll", remember);
    editor?.on("selectionUpdate", remember);
    return () => {
      cancelIdleCallback(planned);
      observer.disconnect();
      element.removeEventListener("scroll", remember);
      editor?.off("selectionUpdate", remember);
    };
  }, [page, editor]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another look is what moves the lines
  useLayoutEffect(putBack, [look]);
}
