import type { Node } from "@tiptap/pm/model";
import { type Decoration, DecorationSet } from "@tiptap/pm/view";

/**
 * Puts the decorations of a text together from those of its blocks, whose places count from the block's own start.
 * `DecorationSet.create` over the whole text compares every decoration with every block: seconds in a whole novel.
 */
export function decorationsByBlock(doc: Node, ofBlock: (block: Node, start: number) => DecorationSet): DecorationSet {
  const sets: (number | DecorationSet)[] = [];
  doc.forEach((block, start) => {
    const set = ofBlock(block, start);
    if (set !== DecorationSet.empty) sets.push(start, start + block.nodeSize, set);
  });
  return sets.length > 0 ? new SetOfBlocks([], sets) : DecorationSet.empty;
}

/** The same for decorations that each take a whole block, in the order of the text. */
export function decorationsOfBlocks(decorations: readonly Decoration[]): DecorationSet {
  return new SetOfBlocks(decorations, []);
}

/** The toolkit builds its own sets with this constructor, but leaves it out of its types. */
const SetOfBlocks = DecorationSet as unknown as new (
  ownDecorations: readonly Decoration[],
  startEndSet: readonly (number | DecorationSet)[],
) => DecorationSet;
