import { scrollerAround } from "@marlevo/kit";
import { Extension } from "@tiptap/core";
import { TextSelection } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";

/**
 * The engine takes the whole window for a page, and would skip the lines that bars and columns leave no room for.
 * Here the last lines of a page are the first of the next, and the caret stays at its height in the view.
 */
export const PageKeys = Extension.create({
  name: "pageKeys",
  addKeyboardShortcuts: () => ({
    PageDown: ({ editor }) => turnPage(editor.view, "forward", "move"),
    PageUp: ({ editor }) => turnPage(editor.view, "backward", "move"),
    "Shift-PageDown": ({ editor }) => turnPage(editor.view, "forward", "extend"),
    "Shift-PageUp": ({ editor }) => turnPage(editor.view, "backward", "extend"),
  }),
});

const LINES_KEPT = 2;

function turnPage(view: EditorView, direction: Direction, alter: "move" | "extend"): boolean {
  const page = scrollerAround(view.dom);
  const caret = getSelection();
  if (!caret?.focusNode) return false;
  const start = placeOf(view, caret);
  const stepPx = page.clientHeight - LINES_KEPT * start.height;

  // Line by line and by the engine, which remembers how far to the right the caret was at the first of several keys.
  let place = start;
  for (let before = -1; place.position !== before && Math.abs(place.top - start.top) <= stepPx; ) {
    before = place.position;
    caret.modify(alter, direction, "line");
    if (!view.dom.contains(caret.focusNode)) return true; // beyond a last scene break, from where the caret is brought back
    place = placeOf(view, caret);
  }
  if (Math.abs(place.top - start.top) > stepPx) {
    caret.modify(alter, direction === "forward" ? "backward" : "forward", "line");
    place = placeOf(view, caret);
  }

  const { top, bottom } = page.getBoundingClientRect();
  const wasInSight = start.top >= top && start.top + start.height <= bottom;
  const { doc, selection, tr } = view.state;
  const $head = doc.resolve(place.position);
  tr.setSelection(TextSelection.between(alter === "extend" ? selection.$anchor : $head, $head));
  view.dispatch(wasInSight ? tr : tr.scrollIntoView());
  if (wasInSight) page.scrollTop += place.top - start.top;
  return true;
}

type Direction = "forward" | "backward";

interface Place {
  readonly position: number;
  /** In the window. */
  readonly top: number;
  readonly height: number;
}

function placeOf(view: EditorView, { focusNode, focusOffset }: Selection): Place {
  const position = focusNode ? view.posAtDOM(focusNode, focusOffset) : 0;
  const { top, bottom } = view.coordsAtPos(position);
  return { position, top, height: bottom - top };
}
