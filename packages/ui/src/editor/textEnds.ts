import { type Editor, Extension } from "@tiptap/core";
import { GapCursor } from "@tiptap/pm/gapcursor";
import { Plugin, Selection, TextSelection } from "@tiptap/pm/state";

type End = "start" | "end";

/** Keys that lead to the start or the end of the text, where the engine would go astray. */
export const TextEnds = Extension.create({
  name: "textEnds",
  addKeyboardShortcuts: () => ({
    "Mod-Home": ({ editor }) => goTo(editor, "start"),
    "Mod-End": ({ editor }) => goTo(editor, "end"),
    "Shift-Mod-Home": ({ editor }) => selectTo(editor, "start"),
    "Shift-Mod-End": ({ editor }) => selectTo(editor, "end"),
    Delete: ({ editor }) => isAtEnd(editor), // or an empty last paragraph would go
  }),
  // Where a scene break stands first or last, a page up or down takes the engine's caret out of the text. What is typed then would be lost.
  addProseMirrorPlugins() {
    const { editor } = this;
    function bringBack(): void {
      const node = getSelection()?.focusNode;
      const text = editor.view.dom;
      if (!node || text.contains(node) || !editor.view.hasFocus()) return;
      goTo(editor, text.compareDocumentPosition(node) & Node.DOCUMENT_POSITION_PRECEDING ? "start" : "end");
      editor.view.focus(); // for the editor the caret may have been there already, and it would leave the engine's outside
    }
    const view = () => {
      document.addEventListener("selectionchange", bringBack);
      return { destroy: () => document.removeEventListener("selectionchange", bringBack) };
    };
    return [new Plugin({ view })];
  },
});

function isAtEnd({ state: { doc, selection } }: Editor): boolean {
  return selection.empty && selection.$from.parent.isTextblock && selection.from === doc.content.size - 1;
}

/** Beyond a scene break the caret stands where a paragraph would begin. */
function goTo({ state: { doc, tr }, view }: Editor, end: End): boolean {
  const $edge = doc.resolve(end === "start" ? 0 : doc.content.size);
  const block = end === "start" ? doc.firstChild : doc.lastChild;
  view.dispatch(tr.setSelection(block?.isTextblock ? Selection.near($edge) : new GapCursor($edge)).scrollIntoView());
  return true;
}

function selectTo({ state: { doc, selection, tr }, view }: Editor, end: End): boolean {
  const $edge = doc.resolve(end === "start" ? 0 : doc.content.size);
  view.dispatch(tr.setSelection(TextSelection.between(selection.$anchor, $edge)).scrollIntoView());
  return true;
}
