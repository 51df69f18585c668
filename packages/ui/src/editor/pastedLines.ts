import { Extension } from "@tiptap/core";
import { type ResolvedPos, Slice } from "@tiptap/pm/model";
import { NodeSelection, Plugin, TextSelection } from "@tiptap/pm/state";

/**
 * Lines that are copied as far as the start of the next one end in that one's kind, empty. It would be given to the text
 * in which they land: a paragraph before it would become a title, or a title a paragraph.
 */
export const PastedLines = Extension.create({
  name: "pastedLines",
  addProseMirrorPlugins() {
    let dropPlace: number | undefined;
    return [
      new Plugin({
        // A dropped line would be selected as a block, which nobody sees, and the next letter would take its place.
        appendTransaction: (_transactions, _before, { selection, tr }) =>
          selection instanceof NodeSelection && selection.node.isTextblock
            ? tr.setSelection(TextSelection.create(tr.doc, selection.from + 1, selection.to - 1))
            : null,
        props: {
          handleDOMEvents: {
            drop(view, { clientX, clientY }) {
              dropPlace = view.posAtCoords({ left: clientX, top: clientY })?.pos;
              return false;
            },
            paste() {
              dropPlace = undefined;
              return false;
            },
          },
          transformPasted: (slice, { state: { doc, selection } }) =>
            endAsAt(dropPlace === undefined ? selection.$to : doc.resolve(dropPlace), slice),
        },
      }),
    ];
  },
});

function endAsAt({ parent: block, parentOffset }: ResolvedPos, slice: Slice): Slice {
  const { content, openStart, openEnd } = slice;
  const last = content.lastChild;
  if (openEnd === 0 || content.childCount < 2 || last?.childCount !== 0 || !block.isTextblock) return slice;
  const isAtEnd = parentOffset === block.content.size;
  if (parentOffset === 0 && !isAtEnd) return new Slice(content.cut(0, content.size - last.nodeSize), 0, 0);
  const next = isAtEnd ? block.type.schema.node("paragraph") : block.copy();
  return new Slice(content.replaceChild(content.childCount - 1, next), openStart, openEnd);
}
