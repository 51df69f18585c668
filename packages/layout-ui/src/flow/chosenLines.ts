import type { ParagraphStyle } from "@marlevo/core";
import {
  type CssProperties,
  chooseLines,
  extraSpaceEm,
  type FlowFrame,
  type FlowOffset,
  type FlowSlice,
  fontFamilyCss,
  type InlineRun,
  type LineEnd,
  type LineRoom,
  type LineSpan,
  NO_WIDTH,
  NUMBER_WITH_UNIT,
  type PreparedBlock,
  SOFT_HYPHEN,
  withWholeWord,
} from "@marlevo/layout-engine";
import { PX_PER_MM } from "../pages/pxPerMm";
import { type LetterWidths, letterWidths } from "../text/letterWidths";

export interface FrameToFill extends FlowFrame {
  /** What the author sees there while writing: no line above a change moves. */
  readonly shown?: readonly FlowSlice[];
}

/** A text with its lines chosen for a frame, unless only the engine can tell how wide its letters are. */
export function withLines(slice: FlowSlice, { width, shown }: FrameToFill): FlowSlice {
  const { block, start, end } = slice;
  if (!isPlain(block)) return slice;
  const { places, room } = start === 0 ? measureLines(block, width) : measuredLines(block, width);
  const lines = chooseLines(places, room, start, linesAbove(block, shown))?.filter((line) => line.end <= end);
  const last = lines?.at(-1);
  return last ? { ...slice, end: last.end, lines } : slice;
}

/** The same text, with no word parted behind its first so many lines if the paragraph needs no line more for it. */
export function withWholeWordAfter(count: number, slice: FlowSlice, { width, shown }: FrameToFill): FlowSlice {
  const { block, start, lines = [] } = slice;
  const parted = lines[count - 1]?.end;
  if (!parted || !isParted(block, parted)) return slice;
  const kept = linesAbove(block, shown);
  const { places, room } = measuredLines(block, width);
  const others = chooseLines(withWholeWord(places, parted), room, start, kept) ?? [];
  const [whole, last] = [others[count - 1], others[lines.length - 1]];
  const isAsLong = others.length === chooseLines(places, room, start, kept)?.length;
  if (!isAsLong || !whole || !last || isParted(block, whole.end)) return slice;
  return { ...slice, end: last.end, lines: others.slice(0, lines.length) };
}

/** The lines of a paragraph that end before its first changed letter. */
function linesAbove({ id, text }: PreparedBlock, shown: readonly FlowSlice[] = []): readonly LineSpan[] {
  return shown.flatMap(({ block, start, lines = [] }) => {
    if (block.id !== id) return [];
    const spans = lines.map(({ end }, index): LineSpan => [lines[index - 1]?.end ?? start, end]);
    const same = lengthOfSameStart(block.text, text);
    return spans.filter(([, end]) => end <= same && end < block.text.length);
  });
}

function lengthOfSameStart(a: string, b: string): number {
  let length = a === b ? a.length : 0;
  while (length < a.length && a[length] === b[length]) length++;
  return length;
}

function isParted({ text }: PreparedBlock, end: FlowOffset): boolean {
  return text[end - 1] === SOFT_HYPHEN;
}

/** Whether the widths of its letters tell where its lines end. */
function isPlain({ style, text }: PreparedBlock): boolean {
  const { align, justifyMethod, balanceLines, caseMode = "normal", kerning, ligatures, skew } = style;
  const hasUsualLetters = caseMode === "normal" && kerning !== "none" && ligatures !== false;
  const hasUsualLines = align === "justify" && justifyMethod !== "letter" && !balanceLines && !text.includes("\n");
  const { border, shading, dropCapLines = 0 } = style;
  return hasUsualLetters && hasUsualLines && !skew && !border && !shading && dropCapLines < 2;
}

const SPACE = 0x20;
const PARTING = SOFT_HYPHEN.charCodeAt(0);
const UNSEEN_PARTING = NO_WIDTH.charCodeAt(0);
/** A word is parted there as with a hyphen, though none is drawn. */
const UNSEEN_PX = Number.EPSILON;
const HYPHEN = 0x2d;
const PX_PER_PT = 96 / 72;

/** The same for a paragraph that goes on from the page before. */
function measuredLines(block: PreparedBlock, widthMm: number): MeasuredLines {
  return latest?.block === block && latest.widthMm === widthMm ? latest : measureLines(block, widthMm);
}

interface MeasuredLines {
  readonly block: PreparedBlock;
  readonly widthMm: number;
  readonly places: readonly LineEnd[];
  readonly room: LineRoom;
}

let latest: MeasuredLines | undefined;

/** Where the lines of a paragraph may end, and the room for them. */
function measureLines(block: PreparedBlock, widthMm: number): MeasuredLines {
  const { runs, text, style, indentFirst, charCss } = block;
  const { firstLineIndent = 0, indentLeft = 0, indentRight = 0, fontSize = 10.5 } = style;
  const usual = widthsOf(style);
  const hyphenPx = usual(SPACE, HYPHEN) - apartPxOf(style); // the engine doesn't set it apart
  const usualSpacePx = usual(HYPHEN, SPACE);
  const places: LineEnd[] = [{ offset: 0 as FlowOffset, lettersPx: 0, spaces: 0, hyphenPx: 0 }];
  const units = new Set(Array.from(text.matchAll(NUMBER_WITH_UNIT), ({ index }) => index + "0 ".length));
  let [offset, lettersPx, spaces, before] = [0, 0, 0, SPACE];
  for (const run of runs) {
    const look = charCss?.[run.charStyle ?? ""];
    const widths = run.bold || run.italic || look ? widthsOf(style, run, look) : usual;
    const otherSpacePx = widths(HYPHEN, SPACE) - usualSpacePx;
    for (const end = offset + run.text.length; offset < end; ) {
      const letter = text.charCodeAt(offset++);
      if (letter === PARTING || letter === UNSEEN_PARTING) {
        const signPx = letter === PARTING ? hyphenPx : UNSEEN_PX;
        places.push({ offset: offset as FlowOffset, lettersPx, spaces, hyphenPx: signPx });
        continue;
      }
      if (letter !== SPACE) lettersPx += widths(before, letter);
      else if (text.charCodeAt(offset) !== SPACE && offset < text.length) {
        spaces++;
        lettersPx += otherSpacePx;
        if (!units.has(offset)) places.push({ offset: offset as FlowOffset, lettersPx, spaces, hyphenPx: 0 });
      }
      before = letter;
    }
  }
  places.push({ offset: offset as FlowOffset, lettersPx, spaces: spaces + 1, hyphenPx: 0 });
  const otherPx = (widthMm - Math.max(indentLeft, -firstLineIndent) - indentRight) * PX_PER_MM;
  const fontPx = fontSize * PX_PER_PT;
  const room: LineRoom = {
    firstPx: otherPx - (indentFirst ? firstLineIndent * PX_PER_MM : 0),
    otherPx,
    spacePx: usualSpacePx + extraSpaceEm(style) * fontPx,
    fontPx,
  };
  latest = { block, widthMm, places, room };
  return latest;
}

/** The widths of a paragraph's letters, or of those that look otherwise in it. */
function widthsOf(style: ParagraphStyle, run?: InlineRun, look: CssProperties = {}): LetterWidths {
  const { fontFamily = "serif", fontSize = 10.5 } = style;
  const sizePt = Number.parseFloat(look.fontSize ?? `${fontSize}`);
  const font = [
    (style.italic || run?.italic || look.fontStyle) && "italic",
    look.fontVariantCaps,
    (style.bold || run?.bold || look.fontWeight) && "700",
    `${sizePt}pt`,
    look.fontFamily ?? fontFamilyCss(fontFamily),
  ];
  const apartPx = look.letterSpacing ? Number.parseFloat(look.letterSpacing) * sizePt * PX_PER_PT : apartPxOf(style);
  return letterWidths(font.filter(Boolean).join(" "), apartPx);
}

function apartPxOf({ fontSize = 10.5, tracking = 0 }: ParagraphStyle): number {
  return (tracking / 1000) * fontSize * PX_PER_PT;
}
