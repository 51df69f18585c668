/*
 * Sets and reads two kinds of style: one is an attribute of top-level blocks, the other a mark on
 * the text itself. Both readers give null where no string is set.
 */
import type { Editor } from "@tiptap/core";

/** Gives the selected blocks a look of their own in the book. null: they look as their kind does. */
export function setLayoutStyle({ state: { doc, selection, tr }, view }: Editor, styleId: string | null): void {
  doc.forEach((block, start) => {
    // A block that the selection merely touches at its edge stays out. Changing an attribute keeps
    // every size, so `start` remains valid throughout the loop.
    const isSelected = start < selection.to && start + block.nodeSize > selection.from;
    if (isSelected && block.isTextblock) tr.setNodeAttribute(start, "layoutStyle", styleId);
  });
  if (tr.docChanged) view.dispatch(tr);
}

export function layoutStyleAt({ state }: Editor): string | null {
  return textOrNull(state.selection.$head.node(1)?.attrs.layoutStyle);
}

export function setCharacterStyle({ commands }: Editor, styleId: string | null): void {
  if (styleId === null) commands.unsetMark("layoutCharStyle");
  else commands.setMark("layoutCharStyle", { styleId });
}

export function characterStyleAt(editor: Editor): string | null {
  return textOrNull(editor.getAttributes("layoutCharStyle").styleId);
}

function textOrNull(value: unknown): string | null {
  return typeof value === "string" ? value : null;
}
