import { Extension } from "@tiptap/core";
import { Plugin } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";
import { engineCaret } from "./knownCaret";

/**
 * A right click puts the caret where it falls, but the engine tells of it only with the next frame.
 * The menu is asked for before, and would speak of the word that the author was at until then.
 */
export const ClickedPlace = Extension.create({
  name: "clickedPlace",
  addProseMirrorPlugins: () => [new Plugin({ props: { handleDOMEvents: { contextmenu: takeCaret } } })],
});

function takeCaret(view: EditorView): false {
  const { selection, tr } = view.state;
  const clicked = engineCaret(view);
  if (clicked?.empty && !clicked.eq(selection)) view.dispatch(tr.setSelection(clicked).setMeta("pointer", true));
  return false;
}
