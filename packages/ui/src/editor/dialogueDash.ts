import { Extension, InputRule } from "@tiptap/core";
import { Plugin, PluginKey, type Transaction } from "@tiptap/pm/state";

/**
 * A hyphen becomes the dash of dialogues and asides, but not in an address, between digits, «1936-1939», or in a word:
 * «ex-marido». The space typed after the first dash goes, so that it sticks to the speech. Before the typed character the
 * patterns only look back: a marker, "%leaf%" here, may stand in between.
 */
export const DialogueDash = Extension.create({
  name: "dialogueDash",
  addInputRules: () => [
    swallow(/(?<=^(?:%leaf%)*—)[^\S\n]$/), // pressing Enter arrives here as "\n"
    swallow(/(?<=—)[-–]$/),
    new InputRule({
      find: /(?<!(?:www\.|:\/\/|@)\S*)-?[-–]$/,
      handler({ state, range, match: [typed] }) {
        if (/\p{L}-\p{L}/u.test(state.doc.textBetween(range.from - 1, range.to + 1))) return null;
        state.tr.insertText("—", range.from, range.to).setMeta(HYPHEN, typed === "-" ? range.from : null);
      },
    }),
    new InputRule({
      find: /(?<=\d)—\d$/,
      handler({ state, range, match: [typed] }) {
        state.tr.insertText(typed.replace("—", "-"), range.from, range.to);
      },
    }),
    new InputRule({
      find: /(?<=\p{L})—\p{L}$/u,
      undoable: false, // Backspace takes the letter away, as in any word
      handler({ state, range: { from, to } }) {
        if (HYPHEN.getState(state) !== from) return;
        const letter = state.doc.slice(from + 1, to).content; // put back as it is, so that undo sees typing go on behind it
        state.tr.insertText("-", from, from + 1).replaceWith(from + 1, to, letter);
      },
    }),
  ],
  addProseMirrorPlugins: () => [
    new Plugin<number | null>({ key: HYPHEN, state: { init: () => null, apply: followHyphen } }),
  ],
});

/** Where the last dash stands that was typed as one hyphen. Two of them, or a dash from the keyboard, are meant as a dash. */
const HYPHEN = new PluginKey<number | null>("mlvHyphen");

function followHyphen(tr: Transaction, place: number | null): number | null {
  const typed: number | null | undefined = tr.getMeta(HYPHEN);
  if (typed !== undefined || place === null) return typed ?? null;
  const { pos, deletedAfter } = tr.mapping.mapResult(place);
  return deletedAfter ? null : pos;
}

function swallow(find: RegExp): InputRule {
  return new InputRule({
    find,
    handler({ state, range }) {
      state.tr.delete(range.from, range.to).setMeta(HYPHEN, null);
    },
  });
}
