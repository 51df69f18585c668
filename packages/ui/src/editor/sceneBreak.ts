import { type Editor, InputRule, Node } from "@tiptap/core";
import { type DOMOutputSpec, DOMSerializer, type Node as DocNode } from "@tiptap/pm/model";
import { type EditorState, NodeSelection, Plugin, TextSelection, type Transaction } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";

/** Other programs, into which a text is copied, would show nothing in its place. */
const COPIED = "***";

/** The pause between two parts of a scene. */
export const SceneBreak = Node.create({
  name: "sceneBreak",
  group: "block",
  atom: true,
  parseHTML: () => [{ tag: 'div[data-style="scene-break"]' }, { tag: "hr" }],
  renderHTML: () => ["div", { class: "mlv-scene-break", "data-style": "scene-break", role: "separator" }],
  renderText: () => COPIED,
  addProseMirrorPlugins() {
    const { nodes, marks } = DOMSerializer.fromSchema(this.editor.schema);
    const copied = () => ["div", { "data-style": "scene-break", align: "center" }, COPIED] as const;
    // Nor would a blank line be seen there that nothing holds open.
    const paragraph = (block: DocNode): DOMOutputSpec => {
      const look = nodes.paragraph?.(block);
      return Array.isArray(look) && block.childCount === 0 ? ["p", look[1], ["br"]] : (look ?? ["p", 0]);
    };
    return [
      new Plugin({
        props: {
          clipboardSerializer: new DOMSerializer({ ...nodes, paragraph, [this.name]: copied }, marks),
          decorations: markSelectedBreaks,
        },
      }),
    ];
  },
  addInputRules: () => [
    new InputRule({
      find: /^\*\*\*$/,
      handler({ state: { tr }, range }) {
        breakScene(tr.delete(range.from, range.to));
      },
    }),
  ],
});

/** Whoever has typed the asterisks ends their line, though the break has opened the next one already. */
export function endTypedBreak({ state, view }: Editor): boolean {
  const { $from } = state.selection;
  const isTyped = state.plugins.some((plugin) => plugin.spec.isInputRules && plugin.getState(state));
  const isBehindBreak = $from.depth === 1 && state.doc.resolve($from.before()).nodeBefore?.type.name === "sceneBreak";
  if (!isTyped || !isBehindBreak || $from.parent.childCount > 0) return false;
  view.dispatch(state.tr.setSelection(state.selection)); // the next Enter is meant
  return true;
}

/** The engine colours only letters, so a break would seem to stay while the lines around it go. */
function markSelectedBreaks({ doc, selection }: EditorState): DecorationSet | null {
  const marks: Decoration[] = [];
  if (!selection.empty && !(selection instanceof NodeSelection)) {
    const { from, to } = selection;
    doc.nodesBetween(from, to, (block, start) => {
      if (block.type.name === "sceneBreak") {
        marks.push(Decoration.node(start, start + block.nodeSize, { class: "mlv-scene-break--selected" }));
      }
      return false;
    });
  }
  return marks.length > 0 ? DecorationSet.create(doc, marks) : null;
}

/** Puts a break in place of the selection. The author goes on writing in the paragraph after it. */
export function insertSceneBreak({ state, view }: Editor): void {
  view.dispatch(breakScene(state.tr.deleteSelection()));
}

function breakScene(tr: Transaction): Transaction {
  const { sceneBreak, paragraph } = tr.doc.type.schema.nodes;
  const { $from } = tr.selection;
  if (!sceneBreak || !paragraph) return tr;
  if ($from.depth === 0) return tr.insert($from.pos, sceneBreak.create()).scrollIntoView();

  const isAtEnd = $from.parentOffset === $from.parent.content.size;
  if (isAtEnd && $from.parentOffset > 0) {
    tr.insert($from.after(), [sceneBreak.create(), paragraph.create()]);
    tr.setSelection(TextSelection.create(tr.doc, $from.after() + 2));
  } else {
    if ($from.parentOffset > 0) tr.split($from.pos);
    const { $from: $start } = tr.selection;
    if ($start.parent.childCount === 0) tr.setNodeMarkup($start.before(), paragraph);
    tr.insert($start.before(), sceneBreak.create());
  }
  return tr.scrollIntoView();
}
