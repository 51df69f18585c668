import type { SceneNode } from "@marlevo/core";
import { blockIdOf, parseBlockId } from "../source/blockId";
import { STYLE_IDS } from "../styles/styleIds";
import type { LetterOffset } from "../text/textOffset";

/**
 * The block with an empty paragraph for a page of its own. A page may end in the middle of a sentence, and the novel's stay
 * whole in every other form of the book: only before its first letter does the page come before the block.
 */
export function insertOwnPageParagraph(node: SceneNode, offset: LetterOffset | null): readonly SceneNode[] {
  const ownPage = { type: "paragraph", attrs: { layoutStyle: STYLE_IDS.ownPage } };
  return offset === 0 ? [ownPage, node] : [node, ownPage];
}

/** The id that the paragraph of its own gets there. null beside a block that no scene holds. */
export function ownPageBlockId(blockId: string, offset: LetterOffset | null): string | null {
  const place = parseBlockId(blockId);
  return place && blockIdOf({ ...place, index: offset === 0 ? place.index : place.index + 1 });
}
