/*
 * Once words have been dropped with the mouse, the plugin compares the old selection with the new
 * one and appends one transaction that mends the blanks at both places. Letters are always read
 * from the document as the drop left it, so later positions go through the mapping of the changes
 * made so far.
 */
import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, TextSelection } from "@tiptap/pm/state";
import { textWithPlaces } from "./docText";

/** Words that are dragged leave one of their two spaces behind, and get one where they would stick to others. */
export const DraggedWords = Extension.create({
  name: "draggedWords",
  addProseMirrorPlugins: () => [
    new Plugin({
      appendTransaction([drop], before, { tr, doc, selection }) {
        const { from, to, $from, $to } = selection;
        const isDrop = drop?.getMeta("uiEvent") === "drop" && !selection.empty && $from.sameParent($to);
        if (!isDrop || !/^\S(.*\S)?$/su.test(doc.textBetween(from, to))) return null;

        // Only a move deletes what followed the old start; a copy leaves no gap. With «mar» moved
        // to the end of «el mar azul», «el  azulmar» loses one of its two blanks and gains one
        // after the l: «el azul mar».
        const left = drop.mapping.mapResult(before.selection.from, -1);
        const gap = left.deletedAfter ? lettersAt(doc, left.pos) : null;
        if (gap?.before === " " && (gap.after === "" || ENDS_WORD.test(gap.after))) tr.delete(left.pos - 1, left.pos);
        else if (gap?.before === "" && gap.after === " ") tr.delete(left.pos, left.pos + 1);

        if (BEGINS_WORD.test(lettersAt(doc, to).after)) tr.insert(tr.mapping.map(to), doc.type.schema.text(" "));
        if (STICKS.test(lettersAt(doc, from).before)) tr.insert(tr.mapping.map(from), doc.type.schema.text(" "));
        if (!tr.docChanged) return null;
        // Mapped past a blank put in before the words, so the selection holds them without it.
        const start = tr.mapping.map(from);
        return tr.setSelection(TextSelection.create(tr.doc, start, start + to - from));
      },
    }),
  ],
});

const ENDS_WORD = /[\s.,;:!?…»”)]/;
const BEGINS_WORD = /[\p{L}\p{N}¿¡«“(]/u;
const STICKS = /[^\s¿¡«“(—]/;

/** Empty at the edges of a paragraph. */
function lettersAt(doc: Node, position: number): { readonly before: string; readonly after: string } {
  const { parent, parentOffset } = doc.resolve(position);
  const text = parent.isTextblock ? textWithPlaces(parent) : "";
  return { before: text.charAt(parentOffset - 1), after: text.charAt(parentOffset) };
}
