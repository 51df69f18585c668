import { cutTo, type LayoutFrame, MIN_FRAME_MM } from "@marlevo/core";
import { roundMm } from "../pages/measures";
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
export function folioFrame(box: PageBox): LayoutFrame {
  return {
    id: FOLIO,
    kind: "text",
    ...lineAt(box, roundMm(box.height - box.bottom + 6)),
    autoPageNumber: true,
    paragraphStyleId: STYLE_IDS.pageNumber,
    locked: true,
  };
}

/** The running header, above the text and in its middle, with so much room beside it. */
export function headerFrame(box: PageBox, text: string, besideMm: number): LayoutFrame {
  const line = lineAt(box, topLineMm(box));
  return {
    id: HEADER,
    kind: "text",
    ...line,
    x: roundMm(line.x + besideMm),
    width: Math.max(MIN_FRAME_MM, roundMm(line.width - 2 * besideMm)),
    text: cutTo(text, MAX_HEADER),
    align: "center",
    paragraphStyleId: STYLE_IDS.header,
    locked: true,
  };
}

/** Where headers and page numbers above the text begin. */
export function topLineMm({ top }: PageBox): number {
  return Math.max(2, roundMm(top - 11));
}

export function isManaged({ id }: LayoutFrame): boolean {
  return id === MAIN || id === FOLIO || id === HEADER;
}

const MAX_HEADER = 120;

function lineAt({ width, left, right }: PageBox, y: number) {
  return { x: left, y, width: roundMm(width - left - right), height: 6 };
}
