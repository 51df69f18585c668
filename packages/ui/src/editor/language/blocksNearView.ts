import { countWhile } from "@marlevo/core";
import type { Node } from "@tiptap/pm/model";
import type { EditorView } from "@tiptap/pm/view";

/** The caret's block, those in sight and a screen more above and below: the engine goes through every mark at each key press. */
export function blocksNearView({ dom, state: { doc, selection } }: EditorView): ReadonlySet<Node> {
  const first = Math.max(0, countAbove(dom, -innerHeight) - 1);
  const near = doc.children.slice(first, countAbove(dom, 2 * innerHeight));
  const caret = selection.$head.index(0);
  return new Set([...near, ...doc.children.slice(caret, caret + 1)]);
}

/** How many blocks begin above this height in the window. */
function countAbove({ children }: HTMLElement, y: number): number {
  return countWhile(children.length, (i) => (children[i]?.getBoundingClientRect().top ?? y) < y);
}
