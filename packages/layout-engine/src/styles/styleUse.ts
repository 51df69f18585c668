import type { BlockType, LayoutBundle } from "@marlevo/core";
import { allFrames } from "../frames/allFrames";
import { saveParagraphStyle } from "./saveStyle";
import { STYLE_IDS } from "./styleIds";

export interface ParagraphStyleUse {
  /** The kinds of text that take the style by themselves. */
  readonly semantic: readonly BlockType[];
  /** How many frames name it. */
  readonly frames: number;
  /** The styles based on it. */
  readonly children: readonly string[];
}

export function paragraphStyleUse(bundle: LayoutBundle, id: string): ParagraphStyleUse {
  const { paragraphStyles, semanticMap } = bundle.styles;
  const types = Object.keys(semanticMap) as BlockType[];
  return {
    semantic: types.filter((type) => semanticMap[type] === id),
    frames: allFrames(bundle).filter((frame) => frame.paragraphStyleId === id).length,
    children: paragraphStyles.filter((style) => style.basedOn === id).map((style) => style.id),
  };
}

/** Chooses the style of everything of one kind that names none of its own. */
export function setSemanticStyle(bundle: LayoutBundle, semantic: BlockType, styleId: string): LayoutBundle {
  const { paragraphStyles, semanticMap } = bundle.styles;
  if (semanticMap[semantic] === styleId || !paragraphStyles.some(({ id }) => id === styleId)) return bundle;
  return { ...bundle, styles: { ...bundle.styles, semanticMap: { ...semanticMap, [semantic]: styleId } } };
}

export function separateFrontMatter(bundle: LayoutBundle, separatesFrontMatter: boolean): LayoutBundle {
  return { ...bundle, styles: { ...bundle.styles, separatesFrontMatter } };
}

/** Makes sure of the style for a paragraph that fills a page of its own. */
export function ensureOwnPageStyle(bundle: LayoutBundle): LayoutBundle {
  if (bundle.styles.paragraphStyles.some(({ id }) => id === STYLE_IDS.ownPage)) return bundle;
  return saveParagraphStyle(bundle, {
    id: STYLE_IDS.ownPage,
    name: "Página propia",
    basedOn: STYLE_IDS.body,
    firstLineIndent: 0,
    pageBreakBefore: true,
    pageBreakAfter: true,
  });
}
