import { Extension, InputRule } from "@tiptap/core";

/**
 * A hyphen becomes the dash of dialogues and asides, but not in an address nor between digits: «1936-1939», an ISBN. The
 * space typed after the first dash goes, so that it sticks to the speech. Before the typed character the patterns only look
 * back: a marker, "%leaf%" here, may stand in between.
 */
export const DialogueDash = Extension.create({
  name: "dialogueDash",
  addInputRules: () => [
    swallow(/(?<=^(?:%leaf%)*—)[^\S\n]$/), // pressing Enter arrives here as "\n"
    swallow(/(?<=—)[-–]$/),
    new InputRule({
      find: /(?<!(?:www\.|:\/\/|@)\S*)[-–]$/,
      handler({ state, range }) {
        state.tr.insertText("—", range.from, range.to);
      },
    }),
    new InputRule({
      find: /(?<=\d)—\d$/,
      handler({ state, range, match: [typed] }) {
        state.tr.insertText(typed.replace("—", "-"), range.from, range.to);
      },
    }),
  ],
});

function swallow(find: RegExp): InputRule {
  return new InputRule({
    find,
    handler({ state, range }) {
      state.tr.delete(range.from, range.to);
    },
  });
}
