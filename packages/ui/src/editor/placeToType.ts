import { Extension } from "@tiptap/core";
import { AllSelection, Plugin, TextSelection } from "@tiptap/pm/state";
import type { EditorView } from "@tiptap/pm/view";

/**
 * Typing rules and dead keys count on a caret in a text. Where it stands beside a scene break, or on one, the first letter
 * begins a paragraph, and the break stays.
 */
export const PlaceToType = Extension.create({
  name: "placeToType",
  addProseMirrorPlugins: () => [
    new Plugin({
      props: {
        handleKeyPress(view) {
          if (!view.state.selection.$from.parent.isTextblock) makePlace(view);
          return false;
        },
        handleDOMEvents: {
          compositionstart(view) {
            const { $from, empty } = view.state.selection;
            if (!empty || !$from.parent.isTextblock) makePlace(view);
            return false;
          },
        },
      },
    }),
  ],
});

function makePlace({ state, dispatch }: EditorView): void {
  const { selection, schema, tr } = state;
  const { paragraph } = schema.nodes;
  if (selection.$from.parent.isTextblock || selection instanceof AllSelection) tr.deleteSelection();
  else if (paragraph) {
    const next = selection.$to.nodeAfter;
    if (next?.type !== paragraph || next.childCount > 0) tr.insert(selection.to, paragraph.create());
    tr.setSelection(TextSelection.create(tr.doc, selection.to + 1));
  }
  dispatch(tr);
}
