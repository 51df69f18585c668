import { Extension, InputRule } from "@tiptap/core";
import { QUOTE_MARKS, useTypography } from "./typography";

/**
 * A straight quote becomes the mark of the author's style. It opens where a word can begin: also after a line break,
 * "\n" here, and with a marker, "%leaf%", in between.
 */
export const SmartQuotes = Extension.create({
  name: "smartQuotes",
  addInputRules: () => [
    quoteRule(/(?<=(?:^|[\s([{«“—–¿¡])(?:%leaf%)*)["“”]$/, "opening"),
    quoteRule(/["“”]$/, "closing"),
  ],
});

function quoteRule(find: RegExp, side: "opening" | "closing"): InputRule {
  return new InputRule({
    find,
    handler({ state, range }) {
      state.tr.insertText(QUOTE_MARKS[useTypography.getState().quoteStyle][side], range.from, range.to);
    },
  });
}
