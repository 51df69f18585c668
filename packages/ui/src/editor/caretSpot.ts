import { type CaretSpot, findSpotAgain, lettersAroundSpot } from "@marlevo/core";
import type { Editor } from "@tiptap/core";
import type { Node, ResolvedPos } from "@tiptap/pm/model";
import { Selection } from "@tiptap/pm/state";

export function caretSpotOf({ state }: Pick<Editor, "state">): CaretSpot | null {
  return spotOf(state.selection.$head);
}

/** null for a place in no block: a scene break is selected, or it lies between two blocks. */
export function spotOf($position: ResolvedPos): CaretSpot | null {
  const { depth, doc, parent, parentOffset } = $position;
  if (depth < 1) return null;
  const spot = { block: $position.index(0), offset: textOf(parent, parentOffset).length };
  return { ...spot, ...lettersAroundSpot(textsIn(doc), doc.childCount, spot) };
}

export function placeCaret(editor: Editor, spot: CaretSpot | null): void {
  const { doc, tr } = editor.state;
  editor.view.dispatch(tr.setSelection(Selection.near(doc.resolve(spot ? posOfSpot(editor, spot) : 0))));
}

/** The place in today's text: whatever is no longer there gives way to the nearest text before it. */
export function posOfSpot({ state: { doc } }: Editor, spot: CaretSpot): number {
  const { block, offset } = findSpotAgain(textsIn(doc), doc.childCount, spot);
  const index = Math.min(block, doc.childCount - 1);
  const node = doc.child(index);
  const start = doc.children.slice(0, index).reduce((position, before) => position + before.nodeSize, 0);
  const position = start + 1 + offsetIn(node, index === block ? offset : Infinity);
  if (node.isTextblock) return position;
  const $block = doc.resolve(start);
  return (Selection.findFrom($block, -1, true) ?? Selection.findFrom($block, 1, true) ?? Selection.near($block)).head;
}

function textsIn(doc: Node) {
  return (index: number) => textOf(doc.maybeChild(index));
}

function textOf(block: Node | null, end = block?.content.size ?? 0): string {
  return block?.textBetween(0, end, "", characterOf) ?? "";
}

function offsetIn(block: Node, characters: number): number {
  let left = characters;
  let passed = 0;
  for (const node of block.children) {
    const length = node.isText ? node.nodeSize : characterOf(node).length;
    if (left < length) return passed + left;
    left -= length;
    passed += node.nodeSize;
  }
  return passed;
}

/** Markers come and go without moving the caret. */
function characterOf(leaf: Node): string {
  return leaf.type.name === "hardBreak" ? "\n" : "";
}
