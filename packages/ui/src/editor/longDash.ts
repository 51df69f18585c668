import { remembered } from "@marlevo/core";
import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin, PluginKey } from "@tiptap/pm/state";
import { Decoration, DecorationSet } from "@tiptap/pm/view";
import { decorationsByBlock } from "./decorationsByBlock";
import { textWithPlaces } from "./docText";

/** Draws the dash as long as Spanish books print it. The text keeps its one character. */
export const LongDash = Extension.create({
  name: "longDash",
  addProseMirrorPlugins: () => [
    new Plugin({
      key: new PluginKey("mlvDash"),
      props: { decorations: (state) => dashesOfDoc(state.doc), handleDOMEvents: { compositionstart: forgetLook } },
    }),
  ],
});

const dashesOfDoc = remembered((doc: Node) => decorationsByBlock(doc, dashesOfBlock));

const dashesOfBlock = remembered((block: Node) => {
  const dashes = textWithPlaces(block).matchAll(/—/g);
  return DecorationSet.create(
    block,
    Array.from(dashes, ({ index }) => Decoration.inline(index, index + 1, { class: "mlv-dash" })),
  );
});

/**
 * When the last letter before a dash is removed, the engine keeps its look for the next one. Dressing an accent in it
 * would break off the dead key: "´á" for "á". Setting the caret anew makes it forget.
 */
function forgetLook(): void {
  const selection = document.getSelection();
  if (!selection?.isCollapsed) return;
  const caret = selection.getRangeAt(0);
  selection.removeAllRanges();
  selection.addRange(caret);
}
