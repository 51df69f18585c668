import { Mark } from "@tiptap/core";

/** A face that the layout of the book gives to a few words. It does not show while writing. */
export const LayoutCharStyle = Mark.create({
  name: "layoutCharStyle",
  inclusive: false,
  addAttributes: () => ({
    styleId: {
      default: null,
      parseHTML: (element) => element.getAttribute("data-char-style"),
      renderHTML: ({ styleId }) => (typeof styleId === "string" ? { "data-char-style": styleId } : {}),
    },
  }),
  parseHTML: () => [{ tag: "span[data-char-style]" }],
  renderHTML: ({ HTMLAttributes }) => ["span", HTMLAttributes, 0],
});
