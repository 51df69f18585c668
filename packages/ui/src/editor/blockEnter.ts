import { type Editor, Extension } from "@tiptap/core";
import { TextSelection } from "@tiptap/pm/state";
import { STYLED_BLOCKS } from "./blockStyles";

/** After a title the author goes on with a paragraph, never with a second title. */
export const BlockEnter = Extension.create({
  name: "blockEnter",
  priority: 1000,
  addKeyboardShortcuts: () => ({ Enter: ({ editor }) => leaveTitle(editor) }),
});

function leaveTitle({ state, schema, view }: Editor): boolean {
  const { $from, empty } = state.selection;
  const { parent: block, parentOffset } = $from;
  const { paragraph } = schema.nodes;
  if (!paragraph || !empty || block.childCount === 0 || !STYLED_BLOCKS.includes(block.type.name)) return false;

  const { tr } = state;
  if (parentOffset === block.content.size) {
    const next = state.doc.resolve($from.after()).nodeAfter;
    if (next?.type !== paragraph || next.childCount > 0) tr.insert($from.after(), paragraph.create());
    tr.setSelection(TextSelection.create(tr.doc, $from.after() + 1));
  } else if (parentOffset === 0) {
    tr.insert($from.before(), paragraph.create());
  } else {
    tr.split($from.pos, 1, [{ type: paragraph }]);
  }
  view.dispatch(tr.scrollIntoView());
  return true;
}
