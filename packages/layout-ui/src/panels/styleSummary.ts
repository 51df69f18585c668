/*
 * Puts a style into one line by listing what could be said of it and dropping what is off or
 * missing. `drawn`, the values with the inherited ones, supplies the items; `own` only decides
 * whether a line without items gets the empty text.
 */
import { type ALIGNS, formatDecimal } from "@marlevo/core";
import { fontFamilies } from "@marlevo/layout-engine";
import type { StyleKind, StyleValues } from "./styleDraft";
import type { StyleLabels, StyleText } from "./styleLabels";

/** A style in a line, as it is drawn: "Newsreader · 11/14 pt · Justificada". */
export function styleSummary(own: StyleValues, drawn: StyleValues, kind: StyleKind, labels: StyleLabels): string {
  const { fontFamily, fontSize, lineHeight, bold, italic, color } = drawn;
  // Only paragraphs show a leading: 11 with 14 gives "11/14 pt", and a character style stays at
  // "11 pt".
  const leading = kind === "paragraph" && lineHeight ? `/${formatDecimal(lineHeight)}` : "";
  const all = [
    fontFamilies(fontFamily)[0],
    fontSize && `${formatDecimal(fontSize)}${leading} pt`,
    (bold || italic) && labels[fontStyleText(drawn)],
    ...(kind === "paragraph"
      ? paragraphItems(drawn, labels)
      : [drawn.underline && labels.underline.toLowerCase(), drawn.smallCaps && labels.smallCaps.toLowerCase(), color]),
  ];
  // True of an empty object as well. A basedOn counts as something defined, so such a style gets
  // "" when no items are left.
  const definesNothing = Object.keys(own).every((field) => field === "id" || field === "name");
  return all.filter(Boolean).join(" · ") || (definesNothing ? labels.summaryEmpty : "");
}

function paragraphItems(drawn: StyleValues, labels: StyleLabels) {
  const { align, firstLineIndent, hyphenate, dropCapLines = 0, pageBreakBefore } = drawn;
  // An indent of 0 falls out in the filter, and so does a drop cap of fewer than 2 lines.
  return [
    align && labels[ALIGN_TEXTS[align]],
    firstLineIndent && `${withoutNote(labels.indentFirst)} ${formatDecimal(firstLineIndent)} mm`,
    hyphenate && labels.catHyphen.toLowerCase(),
    dropCapLines >= 2 && labels.catDropCap.toLowerCase(),
    pageBreakBefore && withoutNote(labels.pageBreak),
  ];
}

/**
 * `satisfies` demands a text for each alignment in ALIGNS, yet keeps the exact keys as types.
 */
export const ALIGN_TEXTS = {
  left: "alignLeft",
  center: "alignCenter",
  right: "alignRight",
  justify: "alignJustify",
} as const satisfies Record<(typeof ALIGNS)[number], StyleText>;

export function fontStyleText({ bold, italic }: StyleValues) {
  if (bold) return italic ? "fsBoldItalic" : "fsBold";
  return italic ? "fsItalic" : "fsNormal";
}

/** What a label says before its parenthesis. */
function withoutNote(label: string): string {
  // Cuts from the first space and parenthesis on: "Indent (first line)" becomes "Indent".
  return label.replace(/ \(.*/, "");
}
