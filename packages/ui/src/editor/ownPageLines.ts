import { STYLE_IDS } from "@marlevo/layout-engine";
import { Extension } from "@tiptap/core";
import { layoutStyleAt } from "./layoutStyles";

/** What is written on a page of its own stays one paragraph, with lines: each further one would take another page. */
export const OwnPageLines = Extension.create({
  name: "ownPageLines",
  priority: 1001, // before all that begins a paragraph
  addKeyboardShortcuts: () => ({
    Enter: ({ editor }) => layoutStyleAt(editor) === STYLE_IDS.ownPage && editor.commands.setHardBreak(),
  }),
});
