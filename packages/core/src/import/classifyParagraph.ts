import { isSceneBreakText } from "../scene/printedScene";
import { isChapterLine } from "../scene/titles";
import type { ImportBlock, ImportInline } from "./importBlock";
import { textOfInlines, trimInlines } from "./importInlines";
import type { ImportOptions } from "./importReport";
import type { Warnings } from "./importWarnings";

/** What an ordinary paragraph of a file becomes; null for a blank one. */
export function classifyParagraph(
  runs: readonly ImportInline[],
  { styles, detectChapterHeadings, dialogueFromDash }: ImportOptions,
  warnings: Warnings,
): ImportBlock | null {
  const text = trimInlines(runs);
  const line = textOfInlines(text);
  if (line === "") return null;
  if (styles === "none") return { type: "paragraph", text };
  if (isSceneBreakText(line)) return { type: "sceneBreak" };
  if (detectChapterHeadings && looksLikeChapterHeading(line)) return { type: "chapterTitle", text, level: 1 };
  return { type: "paragraph", text: dialogueFromDash === false ? text : withDialogueDash(text, warnings) };
}

export function looksLikeChapterHeading(text: string): boolean {
  const line = text.trim();
  return line.length <= 80 && isChapterLine(line);
}

/** Whoever typed a hyphen and a space meant a dash. A hyphen glued to its word may be anything. */
function withDialogueDash([first, ...rest]: readonly ImportInline[], warnings: Warnings): readonly ImportInline[] {
  if (!first) return rest;
  const isHyphen = /^-\s/.test(first.text);
  if (isHyphen) warnings.add("dashNormalized");
  return [{ ...first, text: first.text.replace(isHyphen ? /^-\s+/ : /^[—–]\s*/, "—") }, ...rest];
}
