import { isChapterLine, isFrontMatterName, isNumberLine, type LayoutStyles } from "@marlevo/core";
import { resolveStyle } from "../styles/resolveStyle";
import type { ManuscriptBlock, ManuscriptSource } from "./manuscriptSource";
import { openingBlocks } from "./openingBlocks";

export interface UntitledChapter {
  readonly sceneId: string;
  readonly name: string;
}

/**
 * Word and e-book name their chapters by the outline, the pages show only what is written: there these run on from the text before.
 * What stands before the first title may have no name but that of its file.
 */
export function untitledChapters(source: ManuscriptSource, styles: LayoutStyles): readonly UntitledChapter[] {
  const { blocks, chapterNames = {} } = source;
  const isTitle = ({ type, styleId }: ManuscriptBlock) =>
    type === "chapterTitle" || (styleId !== undefined && styleId === styles.semanticMap.chapterTitle);
  const beginsPage = ({ styleId = "" }: ManuscriptBlock) =>
    resolveStyle(styles.paragraphStyles, styleId)?.pageBreakBefore === true;
  const beforeTitles = new Set(blocks.slice(0, Math.max(0, blocks.findIndex(isTitle))));
  return [...openingBlocks(blocks)].flatMap(([sceneId, opening]) => {
    const name = chapterNames[sceneId]?.trim();
    if (!name || isFrontMatterName(name) || isTitle(opening) || beginsPage(opening)) return [];
    return !beforeTitles.has(opening) || isCalledChapter(name) ? [{ sceneId, name }] : [];
  });
}

export function isCalledChapter(name: string): boolean {
  return isChapterLine(name) || isNumberLine(name);
}
