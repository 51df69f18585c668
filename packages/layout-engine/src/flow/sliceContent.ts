import type { InlineRun } from "../source/manuscriptSource";
import type { CssProperties } from "../styles/characterStyleCss";
import { extraSpaceEm } from "./blockCss";
import type { ChosenLine } from "./chooseLines";
import { dropCapCss, splitDropCap } from "./dropCap";
import { beginsBlock, endsBlock, type FlowSlice } from "./flow";
import { NUMBER_WITH_UNIT } from "./numberWithUnit";
import type { PreparedBlock } from "./preparedBlock";
import { sliceRuns } from "./sliceRuns";
import { NO_WIDTH, SOFT_HYPHEN } from "./softHyphenate";

/** An inline element, or plain text. */
export type Inline = string | InlineElement;

export interface InlineElement {
  readonly css: CssProperties;
  readonly className?: string;
  readonly children: readonly Inline[];
}

/**
 * What stands in the element of a slice, measured, drawn and printed alike.
 * Its texts together are those of the slice, letter for letter, so a place in one is a place in the other.
 */
export function sliceContent(slice: FlowSlice): readonly Inline[] {
  const { block, start, end, lines } = slice;
  const { style, charCss } = block;
  const runs = endsBlock(slice) ? sliceRuns(block.runs, start, end) : withHyphen(sliceRuns(block.runs, start, end));
  const inline = (part: readonly InlineRun[]) => inlinesOf(part, charCss);
  if (lines) {
    return lines.flatMap((line, index) => {
      const from = lines[index - 1]?.end ?? start;
      return lineOf(sliceRuns(runs, from - start, line.end - start), line, block);
    });
  }
  const hasDropCap = beginsBlock(slice) && (style.dropCapLines ?? 0) >= 2;
  const split = hasDropCap ? splitDropCap(runs, style.dropCapChars ?? 1) : null;
  const css = split && dropCapCss(style, split.cap);
  if (!css) return inline(runs);
  return [
    ...(split.prefix.length > 0 ? [{ css: { display: "none" }, children: inline(split.prefix) }] : []),
    {
      css: css.box,
      className: "mlv-dropcap",
      children: [...inline(split.signs), { css: css.glyph, children: inline(split.cap) }],
    },
    ...inline(split.rest),
  ];
}

/** A chosen line keeps its words together, so it ends behind them and nowhere else. */
function lineOf(
  runs: readonly InlineRun[],
  { end: lineEnd, tighterPx, apartPx }: ChosenLine,
  { text: whole, style, charCss }: PreparedBlock,
): readonly Inline[] {
  const text = runs.map((run) => run.text).join("");
  const blank = lineEnd < whole.length ? LINE_END.exec(text) : null;
  const end = blank?.index ?? text.length;
  const inline = (part: readonly InlineRun[]) => part.flatMap(addressParts).map((run) => inlineOf(run, charCss));
  const { tracking = 0 } = style;
  const css: CssProperties = {
    ...(tighterPx && { wordSpacing: `calc(${extraSpaceEm(style)}em - ${tighterPx}px)` }),
    ...(apartPx && !LIGATURE.test(text) && { letterSpacing: `calc(${tracking / 1000}em + ${apartPx}px)` }),
  };
  return [
    { css, className: "mlv-page-line", children: inline(sliceRuns(runs, 0, end)) },
    ...inline(sliceRuns(runs, end, text.length)),
  ];
}

/** Set apart, these letters are no longer drawn as one, and look torn. */
const LIGATURE = /f[fijl]/;
const LINE_END = new RegExp(` +$|[${SOFT_HYPHEN}${NO_WIDTH}]$`);

interface DrawnRun extends InlineRun {
  /** The engine sets its own hyphens apart from nothing, whatever the style asks for. */
  readonly isHyphen?: true;
  /** A soft hyphen that is never drawn. */
  readonly isUnseen?: true;
}

/** Whoever copies an address from a PDF gets its blanks without width, too, and it leads nowhere. Soft hyphens stay behind. */
function addressParts(run: DrawnRun): readonly DrawnRun[] {
  if (run.text === NO_WIDTH || !run.text.includes(NO_WIDTH)) return [run];
  return run.text.split(new RegExp(`(${NO_WIDTH})`)).flatMap((text): DrawnRun | readonly DrawnRun[] => {
    if (text === NO_WIDTH) return { ...run, text: SOFT_HYPHEN, isUnseen: true };
    return text === "" ? [] : { ...run, text };
  });
}

/** A word that a page's end parts shows its hyphen there: no line breaks behind it that would draw one. */
function withHyphen(runs: readonly InlineRun[]): readonly DrawnRun[] {
  const last = runs.at(-1);
  if (!last?.text.endsWith(SOFT_HYPHEN)) return runs;
  const letters = { ...last, text: last.text.slice(0, -1) };
  return [...runs.slice(0, -1), letters, { ...last, text: "-", isHyphen: true }];
}

/** The engine would leave a dash behind that belongs to the next word, or begin a line with «—, que». Many type a hyphen for it. */
const DASHES = /\S?[—–]\S?|(?<!\S)-\S/u;
const WHOLE = new RegExp(`${DASHES.source}|${NUMBER_WITH_UNIT.source}`, "gu");

function inlinesOf(runs: readonly InlineRun[], charCss: PreparedBlock["charCss"]): readonly Inline[] {
  const text = runs.map((run) => run.text).join("");
  const inline = (start: number, end: number) =>
    sliceRuns(runs, start, end)
      .flatMap(addressParts)
      .map((run) => inlineOf(run, charCss));
  const inlines: Inline[] = [];
  let done = 0;
  for (const { 0: whole, index } of text.matchAll(WHOLE)) {
    inlines.push(...inline(done, index));
    done = index + whole.length;
    inlines.push({ css: { whiteSpace: "nowrap" }, children: inline(index, done) });
  }
  return [...inlines, ...inline(done, text.length)];
}

function inlineOf(
  { text, bold, italic, underline, charStyle = "", isHyphen, isUnseen }: DrawnRun,
  charCss: PreparedBlock["charCss"],
): Inline {
  const look = charCss?.[charStyle];
  if (!bold && !italic && !underline && !look && !isHyphen && !isUnseen) return text;
  return {
    css: {
      lineHeight: "0", // another font would push its line away from the one before
      ...look,
      ...(bold && { fontWeight: "700" }),
      ...(italic && { fontStyle: "italic" }),
      ...(underline && { textDecoration: "underline" }),
      ...(isHyphen && { letterSpacing: "0" }),
      ...(isUnseen && { hyphenateCharacter: '""' }),
    },
    children: [text],
  };
}
