import { type ParagraphStyle, round } from "@marlevo/core";
import type { InlineRun } from "../source/manuscriptSource";
import type { CssProperties } from "../styles/characterStyleCss";
import { fontFamilyCss } from "../styles/fontFamilies";
import { sliceRuns } from "./sliceRuns";
import { SOFT_HYPHEN } from "./softHyphenate";

/** A text whose first letters are drawn large. */
export interface DropCapSplit {
  /** Blanks before the letters. */
  readonly prefix: readonly InlineRun[];
  /** What opens the text before its first letter: «¿ or a dash. */
  readonly signs: readonly InlineRun[];
  readonly cap: readonly InlineRun[];
  readonly rest: readonly InlineRun[];
}

/** Null for a text without letters. */
export function splitDropCap(runs: readonly InlineRun[], chars: number): DropCapSplit | null {
  const text = runs.map((run) => run.text).join("");
  const firstLetter = text.search(LETTER);
  if (firstLetter < 0) return null;
  let counted = 0;
  let end = firstLetter;
  for (const sign of text.slice(firstLetter)) {
    const isLetter = LETTER.test(sign);
    if (isLetter ? counted === chars : sign !== SOFT_HYPHEN) break;
    if (isLetter) counted++;
    end += sign.length;
  }
  const start = text.search(/\S/u);
  return {
    prefix: sliceRuns(runs, 0, start),
    signs: sliceRuns(runs, start, firstLetter),
    cap: sliceRuns(runs, firstLetter, end),
    rest: sliceRuns(runs, end, text.length),
  };
}

const LETTER = /[\p{L}\p{N}]/u;

/** Letters with a tail below the line, in most fonts. */
const TAILED = /[QÇJgjpqyç]/u;

/** Capitals reach this part of a font's size, once every font is made to agree. */
const CAPITAL = 0.7;

/**
 * A box as high as its lines, and in it letters that stand on the last of them and reach up to the capitals of the first.
 * Below letters with a tail it leaves a line free. Null for a style without drop cap.
 */
export function dropCapCss(
  style: ParagraphStyle,
  cap: readonly InlineRun[] = [],
): { readonly box: CssProperties; readonly glyph: CssProperties } | null {
  const { dropCapLines: lines = 0, fontSize = 10.5, lineHeight = fontSize * 1.2 } = style;
  if (lines < 2) return null;
  const { dropCapBold, dropCapFamily, dropCapColor } = style;
  const pt = (value: number) => `${round(value, 2)}pt`;
  const hasTail = cap.some(({ text }) => TAILED.test(text));
  const toLastLine = (lines - 1) * lineHeight;
  const size = (toLastLine + CAPITAL * fontSize) / CAPITAL;
  return {
    box: {
      float: "left",
      height: pt((hasTail ? lines + 1 : lines) * lineHeight),
      breakInside: "avoid",
      lineHeight: pt(lineHeight),
      margin: "0",
      paddingRight: pt(fontSize * 0.12),
      textIndent: "0",
      textAlign: "left",
    },
    glyph: {
      display: "inline-block",
      verticalAlign: pt(-toLastLine), // a transform would paint it, and so write it into a PDF, after the page's whole text
      fontSize: pt(size),
      fontSizeAdjust: `cap-height ${CAPITAL}`,
      lineHeight: "1",
      textBox: "trim-both cap alphabetic",
      marginTop: pt(-size), // takes no height from the line it stands on
      textIndent: "0",
      textTransform: "none",
      fontVariantCaps: "normal",
      letterSpacing: "normal",
      fontStyle: "normal",
      fontWeight: dropCapBold ? "700" : "400",
      ...(dropCapFamily && { fontFamily: fontFamilyCss(dropCapFamily) }),
      ...(dropCapColor && { color: dropCapColor }),
    },
  };
}
