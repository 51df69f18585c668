import {
  type FlowOffset,
  findBlock,
  isParting,
  type PreparedBlock,
  parseBlockId,
  type StoryCaret,
  toPlain,
} from "@marlevo/layout-engine";
import { letterBox, signAt, type TextPart, textNodesOf } from "../text/textNodes";

/** A line of a page in which the author can write. */
export interface StoryLine {
  readonly top: number;
  readonly bottom: number;
  readonly blockId: string;
  /** Where the drop cap of its block ends, which reaches below the first line. */
  readonly capEnd: number;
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
    const cap = element.querySelector(".mlv-dropcap");
    const capEnd = parts.findLast(({ node }) => cap?.contains(node))?.end ?? 0;
    const lines = extentsOf(element, cap);
    const shown = { block, start: Number(element.dataset.start), parts, capEnd, lines };
    return lines.map((line) => ({
      ...line,
      blockId: block.id,
      capEnd,
      caretAt: (x: number) => caretOnLine(shown, line, x),
    }));
  });
}

interface Extent {
  readonly top: number;
  readonly bottom: number;
}

/** What a page shows of a block. */
interface ShownText {
  readonly block: PreparedBlock;
  readonly start: number;
  readonly parts: readonly TextPart[];
  readonly capEnd: number;
  readonly lines: readonly Extent[];
}

export function middleOf({ top, bottom }: Extent): number {
  return (top + bottom) / 2;
}

function extentsOf(element: HTMLElement, cap: Element | null): readonly Extent[] {
  const range = document.createRange();
  range.selectNodeContents(element);
  if (cap) range.setStartAfter(cap);
  const boxes = cap && !cap.nextSibling ? [cap.getBoundingClientRect()] : range.getClientRects();
  const lines: Extent[] = [];
  for (const { top, bottom } of boxes) {
    const last = lines.at(-1);
    // Letters of another size share their line.
    if (last && middleOf({ top, bottom }) < last.bottom)
      lines[lines.length - 1] = { top: Math.max(top, last.top), bottom: Math.min(bottom, last.bottom) };
    else lines.push({ top, bottom });
  }
  return lines;
}

function caretOnLine(
  { block, start, parts, capEnd, lines }: ShownText,
  { top, bottom }: Extent,
  x: number,
): StoryCaret {
  const length = parts.at(-1)?.end ?? 0;
  /** A drop cap stands on the first of its lines. */
  const heightOf = (offset: number, box: Extent) => middleOf((offset < capEnd && lines[0]) || box);
  /** Whether a letter lies behind the place sought. One that isn't drawn, as the blank between two lines, ends the line before. */
  const isBehind = (offset: number) => {
    for (let drawn = offset; drawn >= 0; drawn--) {
      const isBlank = signAt(parts, drawn) === " ";
      if (isBlank && signAt(parts, drawn - 1) === " ") continue; // of several, the first one alone is drawn
      const box = letterBox(parts, drawn);
      if (!box || (box.width === 0 && isBlank)) continue;
      const height = heightOf(drawn, box);
      return height > bottom || (height > top && (drawn < offset ? box.right : box.left + box.width / 2) > x);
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
  const endsLine = next ? heightOf(first, next) > bottom : start + length < block.text.length;
  return caretAt(block, start + first, endsLine);
}

/** Between two lines there is one place in the text and two on the page. */
export function caretAt({ id, text }: PreparedBlock, place: number, endsLine: boolean): StoryCaret {
  const gap = endsLine ? gapBefore(text, place) : 0;
  return {
    blockId: id,
    offset: toPlain(text, (place - gap) as FlowOffset),
    ...(endsLine ? gap === 0 && { endsLine } : isParting(text[place - 1]) && { startsLine: true }),
  };
}

/** How many letters part two lines: blanks, and the sign that ended the first one. */
function gapBefore(text: string, place: number): number {
  let start = place;
  while (text[start - 1] === " ") start--;
  if (text[start - 1] === "\n" || isParting(text[start - 1])) start--;
  return place - start;
}
