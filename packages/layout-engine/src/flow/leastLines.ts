import type { ParagraphStyle } from "@marlevo/core";
import { MM_PER_PT } from "../pages/measures";

/** Letters are at least so wide, in parts of their size. */
const NARROW_EM = 0.35;

/** Nobody but the engine that draws the pages knows how many lines so many letters fill, but they are hardly fewer. */
export function leastLines(letters: number, { fontSize = 10.5 }: ParagraphStyle, widthMm: number): number {
  return (letters * fontSize * NARROW_EM * MM_PER_PT) / widthMm;
}
