import type { LayoutFrame } from "@marlevo/core";
import { roundMm } from "../measures";
import type { PageBox } from "../pages/pageGeometry";
import { STYLE_IDS } from "../styles/styleIds";

// Three frames of every master are made by the engine and known by their ids. All others are the author's.

export const MAIN = "principal";
export const FOLIO = "numero";
export const HEADER = "encabezado";

/** The book has one text, and all its frames name it. */
export const STORY_ID = "manuscrito";

export function isStoryFrame({ kind, storyId }: LayoutFrame): boolean {
  return kind === "text" && storyId === STORY_ID;
}

/** The frame that the book's text runs through: the page without its margins. */
export function mainFrame({ width, height, left, right, top, bottom }: PageBox): LayoutFrame {
  return {
    id: MAIN,
    kind: "text",
    x: left,
    y: top,
    width: roundMm(width - left - right),
    height: roundMm(height - top - bottom),
    storyId: STORY_ID,
    paragraphStyleId: STYLE_IDS.body,
  };
}

/** The page number, under the text. */
export function folioFrame({ width, height, left, right, bottom }: PageBox): LayoutFrame {
  return {
    id: FOLIO,
    kind: "text",
    x: left,
    y: roundMm(height - bottom + LINE_GAP_MM),
    width: roundMm(width - left - right),
    height: LINE_HEIGHT_MM,
    autoPageNumber: true,
    paragraphStyleId: STYLE_IDS.pageNumber,
    locked: true,
  };
}

const LINE_GAP_MM = 6;
const LINE_HEIGHT_MM = 6;
