import {
  type FlowOffset,
  findBlock,
  isParting,
  NO_WIDTH,
  type PreparedBlock,
  parseBlockId,
  SOFT_HYPHEN,
  type StoryCaret,
  toPlain,
} from "@marlevo/layout-engine";
import { letterBox, signAt, type TextPart, textNodesOf } from "../text/textNodes";

/** A line of a page in which the author can write. */
export interface StoryLine {
  readonly blockId: string;
  readonly top: number;
  readonly bottom: number;
  /** The place in it that is nearest to a place on the screen. */
  readonly caretAt: (x: number) => StoryCaret;
}

/** Scene breaks are no text, and what the book adds between scenes belongs to none. */
export function isWritable({ id, type }: PreparedBlock): boolean {
  return type !== "sceneBreak" && parseBlockId(id) !== null;
}

export function linesOf(text: HTMLElement, blocks: readonly PreparedBlock[]): readonly StoryLine[] {
  return [...text.querySelectorAll<HTMLElement>("[data-block]")].flatMap((element) => {
    const block = findBlock(blocks, element.dataset.block ?? "");
    if (!block || !isWritable(block)) return [];
    const parts = textNodesOf(element);
    const start = Number(element.dataset.start);
    return extentsOf(element).map((extent) => ({
      ...extent,
      blockId: block.id,
      caretAt: (x: number) => caretOnLine(block, start, parts, extent, x),
    }));
  });
}

interface Extent {
  readonly top: number;
  readonly bottom: number;
}

function extentsOf(element: HTMLElement): readonly Extent[] {
  const range = document.createRange();
  range.selectNodeContents(element);
  const lines: Extent[] = [];
  for (const { top, bottom } of range.getClientRects()) {
    const last = lines.at(-1);
    // A drop cap is as high as several lines and stands before the first.
    if (last && (top + bottom) / 2 < last.bottom)
      lines[lines.length - 1] = { top, bottom: Math.min(bottom, last.bottom) };
    else lines.push({ top, bottom });
  }
  return lines;
}

function caretOnLine(
  block: PreparedBlock,
  start: number,
  parts: readonly TextPart[],
  { top, bottom }: Extent,
  x: number,
): StoryCaret {
  const length = parts.at(-1)?.end ?? 0;
  /** Whether a letter lies behind the place sought. One that isn't drawn, as the blank between two lines, ends the line before. */
  const isBehind = (offset: number) => {
    for (let drawn = offset; drawn >= 0; drawn--) {
      const box = letterBox(parts, drawn);
      if (!box || (box.width === 0 && signAt(parts, drawn) === " ")) continue;
      const middle = (box.top + box.bottom) / 2;
      return middle > bottom || (middle > top && (drawn < offset ? box.right : box.left + box.width / 2) > x);
    }
    return false;
  };
  let [first, last] = [0, length];
  while (first < last) {
    const half = (first + last) >> 1;
    if (isBehind(half)) last = half;
    else first = half + 1;
  }
  const next = letterBox(parts, first);
  const isLast = next ? (next.top + next.bottom) / 2 > bottom : start + length < block.text.length;
  const endsLine = isLast && first > 0; // a drop cap reaches below its line
  return caretAt(block, start + first, endsLine);
}

/** Between two lines there is one place in the text and two on the page. */
export function caretAt({ id, text }: PreparedBlock, place: number, endsLine: boolean): StoryCaret {
  const gap = endsLine ? (GAP.exec(text.slice(0, place))?.[0].length ?? 0) : 0;
  return {
    blockId: id,
    offset: toPlain(text, (place - gap) as FlowOffset),
    ...(endsLine ? gap === 0 && { endsLine } : isParting(text[place - 1]) && { startsLine: true }),
  };
}

/** What parts two lines. */
const GAP = new RegExp(` +$|[\n${SOFT_HYPHEN}${NO_WIDTH}]$`);
