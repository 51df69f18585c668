import { Extension } from "@tiptap/core";
import { Plugin } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";

const NAME = "mlv-kept-selection";

/** What is selected stays painted while the author types elsewhere: the assistant reads it, though the engine shows it no more. */
export const KeptSelection = Extension.create({
  name: "keptSelection",
  addProseMirrorPlugins: () => [
    new Plugin({
      props: { handleDOMEvents: { blur: (view) => void requestAnimationFrame(() => paint(view)), focus: wipe } },
      view: () => ({ destroy: wipe }),
    }),
  ],
});

function paint(view: EditorView): void {
  if (view.isDestroyed || view.hasFocus() || view.state.selection.empty) return;
  if (view.dom.contains(getSelection()?.anchorNode ?? null)) return; // it is still painted
  const { from, to } = view.state.selection;
  const [start, end] = [view.domAtPos(from), view.domAtPos(to)];
  const range = new Range();
  range.setStart(start.node, start.offset);
  range.setEnd(end.node, end.offset);
  CSS.highlights.set(NAME, new Highlight(range));
}

function wipe(): void {
  CSS.highlights.delete(NAME);
}
