import { TextSelection } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";

/** Nobody types this much before a scene has opened: it was pasted, and letter by letter a chapter would take seconds. */
const LONGEST_TYPED = 2000;

/**
 * Types a text as the keyboard does, with all that follows: dashes, quotes, and what Enter makes of a line. The author may have
 * gone back in it to `caret`, and goes on there.
 */
export function typeText(view: EditorView, text: string, caret = text.length): void {
  if (text.length > LONGEST_TYPED) return void view.pasteText(text);
  typeLetters(view, text.slice(0, caret));
  if (caret === text.length) return;
  const { head } = view.state.selection;
  typeLetters(view, text.slice(caret));
  view.dispatch(view.state.tr.setSelection(TextSelection.create(view.state.doc, head)));
}

function typeLetters(view: EditorView, text: string): void {
  for (const letter of text) {
    if (letter === "\n") {
      const enter = new KeyboardEvent("keydown", { key: "Enter" });
      view.someProp("handleKeyDown", (handle) => handle(view, enter));
      continue;
    }
    const { from, to } = view.state.selection;
    const insert = () => view.state.tr.insertText(letter, from, to);
    if (!view.someProp("handleTextInput", (handle) => handle(view, from, to, letter, insert))) view.dispatch(insert());
  }
}
