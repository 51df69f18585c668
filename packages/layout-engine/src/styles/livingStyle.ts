import type { ParagraphStyle } from "@marlevo/core";
import { STYLE_IDS } from "./styleIds";

/** The style of that id. Whatever names one that is gone takes that of the body, or another. */
export function livingStyle(
  styles: readonly ParagraphStyle[],
  id: string | null | undefined,
): ParagraphStyle | undefined {
  return styles.find((style) => style.id === id) ?? styles.find((style) => style.id === STYLE_IDS.body) ?? styles[0];
}
