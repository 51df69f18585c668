import { type Editor, Extension } from "@tiptap/core";
import { NodeSelection, TextSelection, type Transaction } from "@tiptap/pm/state";
import { STYLED_BLOCKS } from "./blockStyles";
import { endTypedBreak } from "./sceneBreak";

/** After a title the author goes on with a paragraph, never with a second title. */
export const BlockEnter = Extension.create({
  name: "blockEnter",
  priority: 1000,
  addKeyboardShortcuts: () => ({ Enter: ({ editor }) => endTypedBreak(editor) || endLine(editor) }),
});

function endLine(editor: Editor): boolean {
  const { selection, tr } = editor.state;
  if (!selection.empty && !(selection instanceof NodeSelection)) {
    // In one go, the toolkit finds no line to split when whole lines are selected.
    return editor
      .chain()
      .deleteSelection()
      .command((after) => leaveTitle(after.tr) || after.commands.splitBlock())
      .run();
  }
  if (!leaveTitle(tr)) return false;
  editor.view.dispatch(tr);
  return true;
}

function leaveTitle(tr: Transaction): boolean {
  const { $from, empty } = tr.selection;
  const { parent: block, parentOffset } = $from;
  const { paragraph } = tr.doc.type.schema.nodes;
  if (!paragraph || !empty || block.childCount === 0 || !STYLED_BLOCKS.includes(block.type.name)) return false;

  if (parentOffset === block.content.size) {
    const next = tr.doc.resolve($from.after()).nodeAfter;
    if (next?.type !== paragraph || next.childCount > 0) tr.insert($from.after(), paragraph.create());
    tr.setSelection(TextSelection.create(tr.doc, $from.after() + 1));
  } else if (parentOffset === 0) {
    tr.insert($from.before(), paragraph.create());
  } else {
    tr.split($from.pos, 1, [{ type: paragraph }]);
  }
  tr.scrollIntoView();
  return true;
}
