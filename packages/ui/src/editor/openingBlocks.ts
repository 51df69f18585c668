import { remembered } from "@marlevo/core";
import { Extension } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import { Plugin } from "@tiptap/pm/state";
import { Decoration } from "@tiptap/pm/view";
import { decorationsOfBlocks } from "./decorationsByBlock";

/**
 * What opens a text, and a paragraph that follows no other, have a look of their own. A style sheet that compared neighbours
 * would be gone through for the whole scene at each Enter.
 */
export const OpeningBlocks = Extension.create({
  name: "openingBlocks",
  addProseMirrorPlugins: () => [new Plugin({ props: { decorations: ({ doc }) => openingsOf(doc) } })],
});

const openingsOf = remembered((doc: Node) => {
  const openings: Decoration[] = [];
  doc.forEach((block, start, index) => {
    const isOpening = index === 0 || (isParagraph(block) && !isParagraph(doc.child(index - 1)));
    if (isOpening) openings.push(Decoration.node(start, start + block.nodeSize, { class: "mlv-opening" }));
  });
  return decorationsOfBlocks(openings);
});

function isParagraph({ type }: Node): boolean {
  return type.name === "paragraph";
}
