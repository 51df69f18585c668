import { findQuery } from "@marlevo/core";
import { type Editor, Extension } from "@tiptap/core";
import { Plugin, PluginKey, TextSelection } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import { textWithPlaces } from "./docText";

/** Places in the editor's document. */
export interface DocRange {
  readonly from: number;
  readonly to: number;
}

export const FIND_HIGHLIGHT_MS = 3000;

const key = new PluginKey<DocRange | null>("mlvFind");

/** Shows for a moment what the author opened from a list of places. */
export const FindHighlight = Extension.create({
  name: "findHighlight",
  addProseMirrorPlugins: () => [
    new Plugin<DocRange | null>({
      key,
      state: {
        init: () => null,
        apply(tr, shown) {
          const wanted: DocRange | null | undefined = tr.getMeta(key);
          if (wanted !== undefined) return wanted;
          return tr.docChanged ? null : shown;
        },
      },
      props: {
        decorations(state) {
          const shown = key.getState(state);
          if (!shown || shown.to > state.doc.content.size) return null;
          return DecorationSet.create(state.doc, [Decoration.inline(shown.from, shown.to, { class: "mlv-find" })]);
        },
      },
    }),
  ],
});

/** The place that the list of a search shows of this text. */
export function locateMatch({ state: { doc } }: Editor, query: string): DocRange | null {
  // The end of a block and the start of the next are two places.
  const [first] = findQuery(doc.children.map(textWithPlaces).join("\n\n"), query)?.places ?? [];
  return first ? { from: first.from + 1, to: first.to + 1 } : null;
}

/** The caret goes before the text and selects nothing, so that typing at once overwrites nothing. */
export function showMatch(editor: Editor, range: DocRange): void {
  if (editor.isDestroyed) return;
  const { tr } = editor.state;
  tr.setSelection(TextSelection.create(tr.doc, range.from)).setMeta(key, range);
  editor.view.dispatch(tr);
  editor.view.dom.querySelector(".mlv-find")?.scrollIntoView({ block: "center" });
  setTimeout(() => {
    const isStillShown = !editor.isDestroyed && key.getState(editor.state) === range;
    if (isStillShown) editor.view.dispatch(editor.state.tr.setMeta(key, null));
  }, FIND_HIGHLIGHT_MS);
}
