import { type Editor, Mark } from "@tiptap/core";
import type { Node, ResolvedPos } from "@tiptap/pm/model";
import { Plugin } from "@tiptap/pm/state";
import { plainText, textWithPlaces, wordAround } from "./docText";

/** A word of the author's world, tied to its entry. A word may belong to several entries. */
export const GlossaryTerm = Mark.create({
  name: "glossaryTerm",
  inclusive: false,
  excludes: "",
  addAttributes: () => ({
    entryId: {
      default: null,
      parseHTML: (element) => element.getAttribute("data-glossary"),
      renderHTML: ({ entryId }) => (entryId ? { "data-glossary": entryId } : {}),
    },
  }),
  parseHTML: () => [{ tag: "span[data-glossary]" }],
  renderHTML: ({ HTMLAttributes }) => ["span", { ...HTMLAttributes, class: "mlv-glossary" }, 0],
  addProseMirrorPlugins: () => [
    new Plugin({
      appendTransaction: (_all, _before, { selection: { $from, empty }, storedMarks, tr }) =>
        empty && !storedMarks && endsItalicWord($from)
          ? tr.setStoredMarks($from.marks().filter(({ type }) => type.name !== "italic"))
          : null,
    }),
  ],
});

/** Words of the glossary are in italics by themselves. What is written behind one is only when the text around it is too. */
function endsItalicWord(place: ResolvedPos): boolean {
  if (place.textOffset > 0 || !has(place.nodeBefore, "glossaryTerm") || has(place.nodeAfter, "italic")) return false;
  let first = place.index();
  while (has(place.parent.maybeChild(first - 1), "glossaryTerm")) first--;
  return !has(place.parent.maybeChild(first - 1), "italic");
}

function has(node: Node | null, mark: string): boolean {
  return node?.marks.some(({ type }) => type.name === mark) ?? false;
}

export interface TermRange {
  readonly from: number;
  readonly to: number;
  readonly text: string;
}

/** The selected text, or the word at the caret. */
export function termRange({ state: { doc, selection } }: Editor): TermRange | null {
  const { from, to, empty, $from } = selection;
  if (!empty) {
    const text = plainText(doc, from, to);
    return text.trim() === "" ? null : { from, to, text };
  }
  if (!$from.parent.isTextblock) return null;
  const text = textWithPlaces($from.parent);
  const { start, end } = wordAround(text, $from.parentOffset);
  return start === end ? null : { from: $from.start() + start, to: $from.start() + end, text: text.slice(start, end) };
}

/** Marks the range and sets it in italics, as such words are printed. false when its text has changed meanwhile. */
export function applyGlossaryMark(editor: Editor, { from, to, text }: TermRange, entryId: string): boolean {
  if (editor.isDestroyed) return false;
  const { doc, tr, selection, storedMarks } = editor.state;
  const { glossaryTerm, italic } = editor.schema.marks;
  if (!glossaryTerm || !italic || from < 0 || to > doc.content.size || plainText(doc, from, to) !== text) return false;
  tr.removeMark(from, to, glossaryTerm);
  // Whoever selects word by word takes the blank beside it along, which would be underlined too.
  const isBlank = (place: number) => plainText(doc, place, place + 1).trim() === "";
  let [start, end] = [from, to];
  while (start < end && isBlank(start)) start++;
  while (end > start && isBlank(end - 1)) end--;
  tr.addMark(start, end, glossaryTerm.create({ entryId })).addMark(start, end, italic.create());
  // Whoever goes on writing behind the word does not want all that follows in italics.
  if (selection.empty && selection.to === to) tr.setStoredMarks(storedMarks ?? selection.$to.marks());
  editor.view.dispatch(tr);
  return true;
}

/** The first entry that a word in the range belongs to. */
export function markedEntry({ state }: Editor, { from, to }: Pick<TermRange, "from" | "to">): string | null {
  let entryId: string | null = null;
  state.doc.nodesBetween(from, to, (node) => {
    const term = node.marks.find((mark) => mark.type.name === "glossaryTerm" && mark.attrs.entryId);
    if (term) entryId ??= String(term.attrs.entryId);
    return entryId === null;
  });
  return entryId;
}
