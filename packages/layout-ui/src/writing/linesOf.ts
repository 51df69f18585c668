import {
  type FlowOffset,
  findBlock,
  isParting,
  type PreparedBlock,
  parseBlockId,
  type StoryCaret,
  toPlain,
} from "@marlevo/layout-engine";
import { letterBox, type TextPart, textNodesOf } from "../text/textNodes";

/** A line of a page in which the author can write. */
export interface StoryLine {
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
  /** Whether the next letter that is drawn lies behind the place sought. */
  const isBehind = (offset: number) => {
    for (let next = offset; next < length; next++) {
      const box = letterBox(parts, next);
      if (!box) continue;
      const middle = (box.top + box.bottom) / 2;
      return middle > bottom || (middle > top && box.left + box.width / 2 > x);
    }
    return true;
  };
  let [first, last] = [0, length];
  while (first < last) {
    const half = (first + last) >> 1;
    if (isBehind(half)) last = half;
    else first = half + 1;
  }
  const next = letterBox(parts, first);
  const endsLine = next ? (next.top + next.bottom) / 2 > bottom : start + length < block.text.length;
  return caretAt(block, start + first, endsLine);
}

/** Between two lines there is one place in the text and two on the page. */
export function caretAt({ id, text }: PreparedBlock, place: number, endsLine: boolean): StoryCaret {
  const before = text[place - 1] ?? "";
  const isInGap = endsLine && ([" ", "\n"].includes(before) || isParting(before));
  return {
    blockId: id,
    offset: toPlain(text, (isInGap ? place - 1 : place) as FlowOffset),
    ...(endsLine ? !isInGap && { endsLine } : isParting(before) && { startsLine: true }),
  };
}
