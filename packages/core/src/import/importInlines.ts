import { withoutForbidden } from "../export/xmlText";
import type { SceneNode } from "../scene/sceneContent";
import { withWholeLetters } from "../text/wholeLetters";
import type { ImportInline } from "./importBlock";

/** Stands where a page or a column ends. */
export const PAGE_END = "\f";

export function textOfInlines(runs: readonly ImportInline[]): string {
  return withWholeLetters(runs.map((run) => run.text).join(""));
}

/** Without the white space around the paragraph, and without the characters that nobody sees. What else stands inside it stays. */
export function trimInlines(runs: readonly ImportInline[]): readonly ImportInline[] {
  const isWritten = ({ text }: ImportInline) => text.trim() !== "";
  const shown = runs.map((run) => ({ ...run, text: withoutForbidden(run.text) }));
  const first = shown.findIndex(isWritten);
  if (first < 0) return [];
  const last = shown.findLastIndex(isWritten);
  return shown.slice(first, last + 1).map((run, i) => {
    const text = i === 0 ? run.text.trimStart() : run.text;
    return { ...run, text: i === last - first ? text.trimEnd() : text };
  });
}

export function isWritten(runs: readonly ImportInline[]): boolean {
  return runs.some(({ text }) => text.trim() !== "");
}

/** Where a page or a column ends, a paragraph does. */
export function partsAtPageEnds(runs: readonly ImportInline[]): readonly (readonly ImportInline[])[] {
  const parts: ImportInline[][] = [[]];
  for (const run of runs) {
    for (const [i, text] of run.text.split(PAGE_END).entries()) {
      if (i > 0) parts.push([]);
      if (text !== "") parts.at(-1)?.push({ ...run, text });
    }
  }
  return parts.filter(isWritten);
}

/** Joins neighbours with the same formatting. */
export function mergeInlines(runs: readonly ImportInline[]): readonly ImportInline[] {
  const merged: ImportInline[] = [];
  for (const run of runs) {
    const last = merged.at(-1);
    if (last && MARKS.every((mark) => last[mark] === run[mark])) {
      merged[merged.length - 1] = { ...last, text: last.text + run.text };
    } else merged.push(run);
  }
  return merged;
}

/** The runs as a scene holds them. */
export function textNodes(runs: readonly ImportInline[]): readonly SceneNode[] {
  return mergeInlines(runs).flatMap((run) => {
    const marks = MARKS.filter((mark) => run[mark]).map((type) => ({ type }));
    return withWholeLetters(run.text)
      .split(LINE_END)
      .flatMap((text, line): SceneNode[] => [
        ...(line > 0 ? [{ type: "hardBreak" }] : []),
        ...(text !== "" ? [{ type: "text", ...(marks.length > 0 && { marks }), text }] : []),
      ]);
  });
}

const MARKS = ["bold", "italic", "underline"] as const;

/** Other programs have signs of their own for it. */
const LINE_END = /[\n\u2028\u2029]/;
