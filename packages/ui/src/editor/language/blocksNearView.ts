import { countWhile } from "@marlevo/core";
import type { Node } from "@tiptap/pm/model";
import { DecorationSet, type EditorView } from "@tiptap/pm/view";

/** The caret's block, those in sight and a screen more above and below: the engine goes through every mark at each key press. */
export function blocksNearView({ dom, state: { doc, selection } }: EditorView): ReadonlySet<Node> {
  const first = Math.max(0, countAbove(dom, -innerHeight) - 1);
  const near = doc.children.slice(first, countAbove(dom, 2 * innerHeight));
  const caret = selection.$head.index(0);
  return new Set([...near, ...doc.children.slice(caret, caret + 1)]);
}

/** Of a paragraph of several pages only the marks in the view are laid on. */
export function marksNearView(view: EditorView, marks: DecorationSet): DecorationSet {
  const { doc } = view.state;
  const near = [...blocksNearView(view)];
  if (!near.some((block) => block.content.size > LONG_BLOCK)) return marks;
  const { left, width } = view.dom.getBoundingClientRect();
  const placeAt = (y: number) => view.posAtCoords({ left: left + width / 2, top: y })?.pos;
  return DecorationSet.create(doc, marks.find(placeAt(0) ?? 0, placeAt(innerHeight) ?? doc.content.size));
}

/**
 * So many letters fill the view. At each key the engine measures a paragraph anew, piece by piece between its marks, and that
 * takes fifty times as long with two thousand marks as with two hundred.
 */
const LONG_BLOCK = 3000;

/** How many blocks begin above this height in the window. */
function countAbove({ children }: HTMLElement, y: number): number {
  return countWhile(children.length, (i) => (children[i]?.getBoundingClientRect().top ?? y) < y);
}
