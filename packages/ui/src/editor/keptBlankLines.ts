import { Extension } from "@tiptap/core";
import { Plugin } from "@tiptap/pm/state";

/** A blank line made with Enter on the pages is meant for the book, so it stays there. */
export const KeptBlankLines = Extension.create({
  name: "keptBlankLines",
  addProseMirrorPlugins() {
    let isEnter = false;
    return [
      new Plugin({
        props: {
          handleKeyDown(_view, { key, ctrlKey, metaKey }) {
            isEnter = key === "Enter" && !ctrlKey && !metaKey;
            return false;
          },
        },
        appendTransaction(transactions, _before, { tr, doc, selection }) {
          if (!isEnter || !transactions.some(({ docChanged }) => docChanged)) return null;
          isEnter = false;
          const index = selection.$head.index(0);
          doc.forEach((block, start, at) => {
            if (at < index - 1 || at > index || !block.isTextblock || block.childCount > 0) return;
            if (block.attrs.keepBlank === false) tr.setNodeAttribute(start, "keepBlank", true);
          });
          return tr.docChanged ? tr.setMeta("addToHistory", false) : null;
        },
      }),
    ];
  },
});
