import type { ParagraphStyle } from "@marlevo/core";
import type { CssProperties } from "../styles/characterStyleCss";
import { fontFamilyCss } from "../styles/fontFamilies";

/** Which part of a block is drawn, and where. */
export interface BlockPart {
  readonly indentFirst?: boolean;
  /** Whether it holds the block's first and its last line. */
  readonly first?: boolean;
  readonly last?: boolean;
  /** At the top of a page the space before a paragraph is left out, unless the paragraph itself asked for the new page. */
  readonly atTop?: boolean;
}

/** Whether a paragraph of this style always begins a page. */
export function beginsPage({ pageBreakBefore, startOnRight }: ParagraphStyle): boolean {
  return Boolean(pageBreakBefore || startOnRight);
}

/**
 * How a block is measured, drawn and printed: it breaks its lines alike only where all three use the same properties.
 * Every page is a column of the measured text, so a column break ends a page.
 */
export function blockCss(style: ParagraphStyle, part: BlockPart = {}): CssProperties {
  const { indentFirst = true, first = true, last = true } = part;
  const { firstLineIndent = 0, orphans = 2, widows = 2, dropCapLines = 0 } = style;
  const hasDropCap = dropCapLines >= 2;
  return {
    hyphens: "manual",
    overflowWrap: "break-word", // what reaches past its frame is cut off, also on paper
    orphans: `${hasDropCap ? Math.max(orphans, dropCapLines + 1) : orphans}`, // a letter may have a tail
    widows: `${widows}`,
    // A short paragraph is as high as its drop cap, or the next one would run around it.
    ...(hasDropCap && first && { display: "flow-root" }),
    ...letterCss(style),
    ...lineCss(style, first && last),
    textIndent: indentFirst && first && !hasDropCap ? `${firstLineIndent}mm` : "0",
    ...boxCss(style, part),
    ...(beginsPage(style) && { breakBefore: "column" }),
    ...(style.keepWithNext && { breakAfter: "avoid-column" }),
    ...(style.pageBreakAfter && { breakAfter: "column" }),
    ...(style.keepLinesTogether && { breakInside: "avoid-column" }),
  };
}

function letterCss(style: ParagraphStyle): CssProperties {
  const { fontFamily, fontSize, lineHeight, bold, italic, skew, color, kerning, tracking, ligatures } = style;
  const decoration = [style.underline && "underline", style.strike && "line-through"].filter(Boolean).join(" ");
  return {
    ...(fontFamily && { fontFamily: fontFamilyCss(fontFamily) }),
    ...(fontSize !== undefined && { fontSize: `${fontSize}pt` }),
    ...(lineHeight !== undefined && { lineHeight: `${lineHeight}pt` }),
    ...(bold && { fontWeight: "700" }),
    ...(italic && { fontStyle: "italic" }),
    ...(skew && { fontStyle: `oblique ${skew}deg` }),
    ...(color && { color }),
    ...(kerning === "none" && { fontKerning: "none" }),
    ...(tracking && { letterSpacing: `${tracking / 1000}em` }),
    ...CASES[style.caseMode ?? "normal"],
    ...(ligatures === false && { fontVariantLigatures: "none" }),
    ...(decoration && { textDecoration: decoration }),
  };
}

const CASES = {
  normal: {},
  upper: { textTransform: "uppercase" },
  lower: { textTransform: "lowercase" },
  smallCaps: { fontVariantCaps: "small-caps" },
};

/** By how much the spaces between words differ from the font's own. */
export function extraSpaceEm({ wordSpacing = 100 }: ParagraphStyle): number {
  return ((wordSpacing - 100) / 100) * USUAL_SPACE_EM;
}

/** A font's own space, as a part of its size. */
const USUAL_SPACE_EM = 0.25;

function lineCss(style: ParagraphStyle, isWhole: boolean): CssProperties {
  const { align, alignLast = "auto", balanceLines, justifyMethod, wordSpacing = 100 } = style;
  return {
    ...(align && { textAlign: align }),
    ...(alignLast !== "auto" && { textAlignLast: alignLast }),
    // The parts of a paragraph can't be balanced as the whole was.
    ...(balanceLines && isWhole && { textWrap: "balance" }),
    ...(justifyMethod === "letter" && { textJustify: "inter-character" }),
    ...(wordSpacing !== 100 && { wordSpacing: `${extraSpaceEm(style)}em` }),
  };
}

/** Spaces, rules, border and shading. Where a page ends within the block, it has none of them. */
function boxCss(style: ParagraphStyle, { first = true, last = true, atTop }: BlockPart): CssProperties {
  const { border, shading, ruleAbove, ruleBelow, spaceBefore = 0, spaceAfter = 0 } = style;
  const { firstLineIndent = 0, indentLeft = 0, indentRight = 0 } = style;
  const edge = (border?.padding ?? 0) + (shading?.padding ?? 0);
  const spaceInside = beginsPage(style) ? spaceBefore : 0;
  const [above, below] = [ruleAbove ?? border, ruleBelow ?? border];
  return {
    ...(first && !atTop && spaceBefore > spaceInside && { marginTop: `${spaceBefore}pt` }),
    ...(last && spaceAfter > 0 && { marginBottom: `${spaceAfter}pt` }),
    ...(first && above && { borderTop: lineOf(above) }),
    ...(last && below && { borderBottom: lineOf(below) }),
    ...(border && { borderLeft: lineOf(border), borderRight: lineOf(border) }),
    ...(shading && { backgroundColor: shading.color }),
    paddingTop: first ? `${edge + (ruleAbove?.offset ?? 0) + spaceInside}pt` : "0",
    paddingBottom: last ? `${edge + (ruleBelow?.offset ?? 0)}pt` : "0",
    // A hanging line reaches back to the edge of the text, not beyond it, where nothing is drawn.
    paddingLeft: `calc(${edge}pt + ${Math.max(indentLeft, -firstLineIndent)}mm)`,
    paddingRight: `calc(${edge}pt + ${indentRight}mm)`,
  };
}

function lineOf({ weight, color = "currentColor" }: { readonly weight: number; readonly color?: string }): string {
  return `${weight}pt solid ${color}`;
}
