import { isFrontMatterName, type LayoutStyles } from "@marlevo/core";
import { resolveStyle } from "../styles/resolveStyle";
import type { ManuscriptBlock, ManuscriptSource } from "./manuscriptSource";
import { openingBlocks, writtenOpenings } from "./openingBlocks";

export interface UntitledChapter {
  readonly sceneId: string;
  readonly name: string;
}

/** Word and e-book name their chapters by the outline, the pages show only what is written: there these run on from the text before. */
export function untitledChapters(source: ManuscriptSource, styles: LayoutStyles): readonly UntitledChapter[] {
  const { blocks, chapterNames = {} } = source;
  const isTitle = ({ type, styleId }: ManuscriptBlock) =>
    type === "chapterTitle" || (styleId !== undefined && styleId === styles.semanticMap.chapterTitle);
  const beginsPage = (block: ManuscriptBlock | undefined) =>
    resolveStyle(styles.paragraphStyles, block?.styleId ?? "")?.pageBreakBefore === true;
  const openings = openingBlocks(blocks);
  return [...writtenOpenings(blocks)].flatMap(([sceneId, opening]) => {
    const name = chapterNames[sceneId]?.trim();
    const isMissed = name && !isFrontMatterName(name) && !isTitle(opening) && !beginsPage(openings.get(sceneId));
    return isMissed ? [{ sceneId, name }] : [];
  });
}
