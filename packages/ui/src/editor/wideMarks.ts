import { commands, Extension, getMarkType } from "@tiptap/core";
import type { Mark, Node } from "@tiptap/pm/model";
import type { SelectionRange, Transaction } from "@tiptap/pm/state";
import { AddMarkStep, RemoveMarkStep } from "@tiptap/pm/transform";

/**
 * Bold for a whole scene is a step or two. The toolkit makes one for each paragraph, and each copies the list of all paragraphs:
 * in a novel of dialogue that took seconds.
 */
export const WideMarks = Extension.create({
  name: "wideMarks",
  priority: 1, // behind the toolkit's own, whose place they take
  addCommands: () => ({
    setMark: (name, attributes = {}) => {
      const usual = commands.setMark(name, attributes);
      return (props) => {
        const { state, tr, dispatch } = props;
        const mark = getMarkType(name, state.schema).create(attributes);
        if (!dispatch || state.selection.empty || hasAttributes(mark)) return usual(props);
        changeMark(tr, tr.selection.ranges, mark, AddMarkStep, (node) => !mark.isInSet(node.marks));
        return true;
      };
    },
    unsetMark: (name, options) => {
      const usual = commands.unsetMark(name, options);
      return (props) => {
        const { state, tr, dispatch } = props;
        const mark = getMarkType(name, state.schema).create();
        if (!dispatch || state.selection.empty || hasAttributes(mark)) return usual(props);
        changeMark(tr, tr.selection.ranges, mark, RemoveMarkStep, (node) => mark.isInSet(node.marks));
        return true;
      };
    },
  }),
});

/** Those of one type may stand in different colours, so each stretch has to be looked at. */
function hasAttributes({ attrs }: Mark): boolean {
  return Object.keys(attrs).length > 0;
}

/** A step may reach over many paragraphs, but not over letters that are as they should be already: undoing it would change them. */
function changeMark(
  tr: Transaction,
  ranges: readonly SelectionRange[],
  mark: Mark,
  Step: typeof AddMarkStep | typeof RemoveMarkStep,
  isMeant: (node: Node) => boolean,
): void {
  for (const { $from, $to } of ranges) {
    let stretch: { readonly from: number; readonly to: number } | null = null;
    const end = () => {
      if (stretch) tr.step(new Step(stretch.from, stretch.to, mark));
      stretch = null;
    };
    tr.doc.nodesBetween($from.pos, $to.pos, (node, position) => {
      if (!node.isInline) return;
      if (!isMeant(node)) return end();
      const from = stretch?.from ?? Math.max(position, $from.pos);
      stretch = { from, to: Math.min(position + node.nodeSize, $to.pos) };
    });
    end();
  }
}
