/*
 * Types the texts of the workspace and carries them to its components through a React context.
 * Fixed texts are strings, while those with a number or a name in them are functions, so that each
 * language can place the value where it belongs. A provider has to stand above whatever calls
 * useLabels.
 */
import { createContext, useContext } from "react";
import type { PagesPanelLabels } from "../panels/PagesPanel";
import type { StyleLabels } from "../panels/styleLabels";
import type { PdfLabels } from "../print/PdfDialog";

/** Everything that the workspace says, in the author's language. */
export interface LayoutLabels extends Readonly<Record<PlainLabel, string>>, PagesPanelLabels {
  readonly styles: StyleLabels;
  readonly pdf: PdfLabels;
  masterEditing(name: string): string;
  /**
   * Counts pages; the toolbar asks for it from 1 upwards.
   */
  overlapWarn(count: number): string;
  pages(count: number): string;
  pageOf(total: number): string;
  /** From 1, as all page numbers in texts. */
  spread(left: number, right?: number): string;
}

/**
 * Each name becomes a required string of LayoutLabels, so a name added here has to be given a text
 * wherever such an object is built.
 */
type PlainLabel =
  | "alignCenter"
  | "alignLeft"
  | "alignRight"
  | "bar"
  | "canvas"
  | "dockBook"
  | "dockPages"
  | "dockStyles"
  | "docks"
  | "empty"
  | "fit"
  | "frameAlign"
  | "frameCutOff"
  | "frameDelete"
  | "frameFromMaster"
  | "frameHeight"
  | "frameProps"
  | "frameStoryTag"
  | "frameStyle"
  | "frameWidth"
  | "frameX"
  | "frameY"
  | "guideHorizontal"
  | "guideVertical"
  | "guides"
  | "hint"
  | "imageAdd"
  | "imageCrop"
  | "imageCropReset"
  | "imageFill"
  | "imageFillHint"
  | "imageKeepRatio"
  | "imageMissing"
  | "imageNone"
  | "imageSpread"
  | "imageSpreadHint"
  | "imageText"
  | "imageTextAround"
  | "imageTextBehind"
  | "imageTextJump"
  | "imageTextOver"
  | "layerDown"
  | "layerUp"
  | "loading"
  | "masterBack"
  | "measuring"
  | "overlapFix"
  | "pageAddAfter"
  | "pageAddBefore"
  | "pageGo"
  | "pageNext"
  | "pageNumberFrame"
  | "pagePrev"
  | "pageRemove"
  | "pdfButton"
  | "pageWriteHere"
  | "redo"
  | "refresh"
  | "storyBold"
  | "storyCancel"
  | "storyDone"
  | "storyEditing"
  | "storyItalic"
  | "storyUnderline"
  | "toolHand"
  | "toolImage"
  | "toolSelect"
  | "toolShape"
  | "toolText"
  | "tools"
  | "undo"
  | "viewPage"
  | "viewSpreads"
  | "zoomIn"
  | "zoomOut";

/**
 * The null default is how useLabels notices that no provider stands above.
 */
export const LabelsContext = createContext<LayoutLabels | null>(null);

/**
 * Throws while drawing instead of returning null, so callers can read texts without a check.
 */
export function useLabels(): LayoutLabels {
  const labels = useContext(LabelsContext);
  if (!labels) throw new Error("This component stands outside LabelsContext.");
  return labels;
}
