import { fieldsOf, isFiniteNumber } from "../record/storedValues";
import type { WritingSettings } from "./writingSettings";

export const FONT_SIZES_PT = [10, 11, 12, 13, 14, 16] as const;
export const LINE_HEIGHTS = [1, 1.15, 1.5, 2] as const;

export const DEFAULT_WRITING_SETTINGS: WritingSettings = {
  paragraph: { align: "justify", sizePt: 12, lineHeight: 1.5 },
  wordsPerPage: 250,
};

/** Whatever the file holds, the settings come out complete and among those on offer. */
export function resolveWritingSettings(input: unknown): WritingSettings {
  const { paragraph, wordsPerPage } = fieldsOf(input);
  const { align, sizePt, lineHeight } = fieldsOf(paragraph);
  const defaults = DEFAULT_WRITING_SETTINGS;
  return {
    paragraph: {
      align: align === "left" ? "left" : "justify",
      sizePt: isFiniteNumber(sizePt) ? nearest(FONT_SIZES_PT, sizePt) : defaults.paragraph.sizePt,
      lineHeight: isFiniteNumber(lineHeight) ? nearest(LINE_HEIGHTS, lineHeight) : defaults.paragraph.lineHeight,
    },
    wordsPerPage: isFiniteNumber(wordsPerPage)
      ? Math.min(1000, Math.max(50, Math.round(wordsPerPage)))
      : defaults.wordsPerPage,
  };
}

/** On screen an inch has 96 pixels. */
export function ptToPx(pt: number): number {
  return (pt * 96) / 72;
}

/** With one decimal; a text of a few words is a page already. */
export function estimatePages(words: number, wordsPerPage: number): number {
  if (words <= 0) return 0;
  return Math.max(1, Math.round((words / Math.max(1, wordsPerPage)) * 10) / 10);
}

/** Halfway between two the smaller one is taken. */
function nearest(offered: readonly number[], value: number): number {
  return offered.reduce((best, each) => (Math.abs(each - value) < Math.abs(best - value) ? each : best));
}
