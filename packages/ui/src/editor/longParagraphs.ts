import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin } from "@tiptap/pm/state";
import { Decoration, DecorationSet, type EditorView } from "@tiptap/pm/view";
import "./longParagraphs.css";

/** At each key the engine breaks the whole paragraph into lines anew. In one of twelve pages that begins to be felt. */
const LONG_PARAGRAPH = 30_000;
const PIECE = 15_000;

/**
 * Shows a paragraph of many pages in pieces, each of which begins on a new line. They are only drawn so: it stays one paragraph
 * in the text and in the book. Texts from elsewhere may lack every line break, and some novelists want none.
 */
export const LongParagraphs = Extension.create({
  name: "longParagraphs",
  addProseMirrorPlugins: () => [
    new Plugin<DecorationSet>({
      state: {
        init: (_, { doc }) => withSeams(doc, DecorationSet.empty),
        apply: (tr, seams) => (tr.docChanged ? withSeams(tr.doc, seams.map(tr.mapping, tr.doc)) : seams),
      },
      props: {
        decorations(state) {
          return this.getState(state);
        },
        handleKeyDown(view, { key, shiftKey }) {
          const { head, empty } = view.state.selection;
          const goesBack = key === "ArrowLeft" || (key === "Backspace" && empty);
          if (goesBack && this.getState(view.state)?.find(head, head).length) stepBeforeSeam(view, shiftKey || !empty);
          return false;
        },
      },
    }),
  ],
});

/** Those that are there stay where they are, so that nothing else is drawn anew. */
function withSeams(doc: Node, seams: DecorationSet): DecorationSet {
  const missing: Decoration[] = [];
  doc.forEach((block, start) => {
    if (block.content.size <= LONG_PARAGRAPH) return;
    const [first, end] = [start + 1, start + 1 + block.content.size];
    let last = first;
    for (const next of [...seams.find(first, end).map(({ from }) => from), end]) {
      while (next - last > 2 * PIECE) {
        last = first + endOfSentence(block, last - first + PIECE);
        missing.push(Decoration.widget(last, drawSeam, { key: "seam", side: -1, ignoreSelection: true }));
      }
      last = next;
    }
  });
  return missing.length > 0 ? seams.add(doc, missing) : seams;
}

/** The first one after this place, or the place itself in a text without any. */
function endOfSentence(block: Node, place: number): number {
  const text = block.textBetween(place, Math.min(block.content.size, place + 2000), "", "\ufffc");
  const end = /[.!?…]["»”)]* /.exec(text);
  return end ? place + end.index + end[0].length : place;
}

/** The engine finds no way back over a seam, so its caret starts from the end of the line before. */
function stepBeforeSeam(view: EditorView, extend: boolean): void {
  const { head } = view.state.selection;
  const seam = [...view.dom.querySelectorAll(".mlv-seam")].find((element) => view.posAtDOM(element, 0) === head);
  let last = seam?.previousSibling;
  while (last?.lastChild) last = last.lastChild;
  if (!last) return;
  const length = last.textContent?.length ?? 0;
  if (extend) getSelection()?.extend(last, length);
  else getSelection()?.collapse(last, length);
}

function drawSeam(): HTMLElement {
  const seam = document.createElement("span");
  seam.className = "mlv-seam";
  return seam;
}
