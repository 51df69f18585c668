import { StarterKit } from "@tiptap/starter-kit";

/** Paragraphs, text, line breaks, bold, italic and underline, undo, and the cursors for dropping and for gaps. */
export const BaseKit = StarterKit.configure({
  blockquote: false,
  bulletList: false,
  code: false,
  codeBlock: false,
  heading: false,
  horizontalRule: false,
  link: false,
  listItem: false,
  listKeymap: false,
  orderedList: false,
  strike: false,
  undoRedo: { depth: 10_000 }, // hours of writing
  trailingNode: false, // it would add a paragraph, an edit, as soon as someone clicks in a scene that ends with a title
  paragraph: { HTMLAttributes: { class: "mlv-manuscript__p" } },
  dropcursor: { color: false, class: "mlv-drop-line" },
});
