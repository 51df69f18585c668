import { isFrontMatterName, remembered } from "@marlevo/core";
import type { ManuscriptBlock, ManuscriptSource } from "./manuscriptSource";
import { openingBlocks } from "./openingBlocks";

/** Lets title page, credits and dedication begin a page each, as they do in Word and e-book, and so the text behind them. */
export function openPages(source: ManuscriptSource): ManuscriptSource {
  const { blocks, chapterNames = {} } = source;
  const sections = [...openingBlocks(blocks)].filter(([sceneId]) => chapterNames[sceneId]);
  const isFront = sections.map(([sceneId]) => isFrontMatterName(chapterNames[sceneId] ?? ""));
  const opened = sections.filter((_section, index) => isFront[index] || isFront[index - 1]);
  const openings = new Set(opened.map(([, block]) => block));
  return {
    ...source,
    pageOpeners: opened.map(([sceneId]) => sceneId),
    blocks: blocks.map((block) => (openings.has(block) ? openPage(block) : block)),
  };
}

/** An unchanged block gives the very same one, so the pages needn't prepare it again. */
export const openPage = remembered((block: ManuscriptBlock): ManuscriptBlock => ({ ...block, opensPage: true }));
