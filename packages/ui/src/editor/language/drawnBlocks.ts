import type { Node } from "@tiptap/pm/model";
import type { EditorView } from "@tiptap/pm/view";

/** Shorter than the stretches in which a long text is drawn or left out (see `LongText`). */
const STEP = 25;

/** The blocks that can be seen, and some around them. */
export function drawnBlocks({ dom, state: { doc } }: EditorView): ReadonlySet<Node> {
  const drawn = new Set<Node>();
  for (let i = 0; i < doc.childCount; i += STEP) {
    if (!dom.children[i]?.checkVisibility({ contentVisibilityAuto: true })) continue;
    for (const block of doc.children.slice(Math.max(0, i - STEP), i + STEP)) drawn.add(block);
  }
  return drawn;
}

/** Hears when other blocks of a long text are drawn. Asked again with the same listener, it changes nothing. */
export function onOthersDrawn({ dom }: EditorView, listener: () => void, signal: AbortSignal): void {
  dom.shadowRoot?.addEventListener("contentvisibilityautostatechange", listener, { signal });
}
