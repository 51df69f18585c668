import { Extension } from "@tiptap/core";
import type { ResolvedPos } from "@tiptap/pm/model";

/**
 * Undo takes back a phrase at a time, and a paragraph together with the Enter that began it. Words that were taken away come
 * back, also when they had only just been written.
 */
export const UndoPhrases = Extension.create({
  name: "undoPhrases",
  priority: 1000,
  addKeyboardShortcuts: () => ({
    // With nothing to do again, the toolkit would try the key without Shift, and take back what was just written.
    "Shift-Mod-z": ({ editor }) => editor.commands.redo() || true,
    // Behind a dash or quote that was just typed, it would give the hyphen back and leave the word that is to go.
    "Mod-Backspace"({ editor: { state, view } }) {
      view.dispatch(state.tr.setSelection(state.selection));
      return false;
    },
  }),
  dispatchTransaction({ transaction, next }) {
    const { before, doc, docChanged } = transaction;
    if (docChanged) {
      const isNewParagraph = before.childCount !== doc.childCount;
      const takesWords = doc.content.size < before.content.size - 1;
      const endsStep = isNewParagraph || takesWords || beginsPhrase(this.editor.state.selection.$from);
      if (endsStep) transaction.setMeta(ENDS_STEP, true);
      else if (transaction.getMeta("inputRule")) transaction.setMeta(ENDS_STEP, false); // or each dash would be a step
    }
    next(transaction);
  },
});

/** The flag of the toolkit's `closeHistory`, which can only be set there: whatever was done before is a step of its own. */
const ENDS_STEP = "closeHistory$";

function beginsPhrase({ parent, parentOffset }: ResolvedPos): boolean {
  return parent.isTextblock && /[.,;:!?…].?\s$/.test(parent.textBetween(Math.max(0, parentOffset - 3), parentOffset));
}
