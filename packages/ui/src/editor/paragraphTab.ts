import { Extension } from "@tiptap/core";

/**
 * Many authors press Tab to begin a paragraph, though its first line is set in by itself. The keyboard must not leave the
 * text then, or the next words would press buttons. After the first letter, or with words selected, Tab leads on as everywhere.
 */
export const ParagraphTab = Extension.create({
  name: "paragraphTab",
  addKeyboardShortcuts: () => ({
    Tab({ editor }) {
      const { empty, $from } = editor.state.selection;
      return empty && $from.parent.isTextblock && $from.parentOffset === 0;
    },
  }),
});
