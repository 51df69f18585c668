import { createContext, useContext } from "react";

/** Everything that the workspace says, in the author's language. */
export interface LayoutLabels extends Readonly<Record<PlainLabel, string>> {
  pages(count: number): string;
  pageOf(total: number): string;
  /** From 1, as all page numbers in texts. */
  spread(left: number, right?: number): string;
}

type PlainLabel =
  | "canvas"
  | "empty"
  | "fit"
  | "guides"
  | "imageMissing"
  | "frameStoryTag"
  | "loading"
  | "measuring"
  | "pageGo"
  | "pageNext"
  | "pagePrev"
  | "redo"
  | "refresh"
  | "undo"
  | "viewPage"
  | "viewSpreads"
  | "zoomIn"
  | "zoomOut";

export const LabelsContext = createContext<LayoutLabels | null>(null);

export function useLabels(): LayoutLabels {
  const labels = useContext(LabelsContext);
  if (!labels) throw new Error("This component stands outside LabelsContext.");
  return labels;
}
