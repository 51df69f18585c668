import type { Node } from "@tiptap/pm/model";
import type { EditorView } from "@tiptap/pm/view";

// A long text hangs in stretches, and the engine draws only those near the view (see `LongText`).

/** The blocks that can be seen, and some around them: all of a short text. */
export function drawnBlocks({ dom, state: { doc } }: EditorView): ReadonlySet<Node> {
  const stretches = dom.shadowRoot?.querySelectorAll("slot");
  if (!stretches) return new Set(doc.children);
  let end = 0;
  return new Set(
    [...stretches].flatMap((stretch) => {
      const blocks = stretch.assignedElements();
      const start = end;
      end += blocks.length;
      const isDrawn = blocks[0]?.checkVisibility({ contentVisibilityAuto: true });
      return isDrawn ? doc.children.slice(start, end) : [];
    }),
  );
}

/** Hears when other blocks of a long text are drawn. Asked again with the same listener, it changes nothing. */
export function onOthersDrawn({ dom }: EditorView, listener: () => void, signal: AbortSignal): void {
  dom.shadowRoot?.addEventListener("contentvisibilityautostatechange", listener, { signal });
}
