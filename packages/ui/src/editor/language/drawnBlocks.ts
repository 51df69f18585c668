import type { Node } from "@tiptap/pm/model";
import type { EditorView } from "@tiptap/pm/view";

// A long text hangs in stretches, of which the engine draws those near the view (see `LongText`).

/** The caret's block and those that can be seen, with some around them. */
export function drawnBlocks(view: EditorView): ReadonlySet<Node> {
  const { doc, selection } = view.state;
  const stretches = view.dom.shadowRoot?.querySelectorAll("slot");
  if (!stretches) return new Set(doc.children);
  const caret = selection.$head.index(0);
  const drawn = new Set(doc.children.slice(caret, caret + 1));
  for (const stretch of stretches) {
    const { top, bottom } = stretch.getBoundingClientRect();
    if (bottom < -innerHeight || top > 2 * innerHeight) continue;
    const blocks = stretch.assignedElements();
    const first = blocks[0] ? doc.resolve(view.posAtDOM(blocks[0], 0)).index(0) : 0;
    for (const block of doc.children.slice(first, first + blocks.length)) drawn.add(block);
  }
  return drawn;
}

/** Hears when other blocks of a long text are drawn. Asked again with the same listener, it changes nothing. */
export function onOthersDrawn({ dom }: EditorView, listener: () => void, signal: AbortSignal): void {
  dom.shadowRoot?.addEventListener("contentvisibilityautostatechange", listener, { signal });
}
