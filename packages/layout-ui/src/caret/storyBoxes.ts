import {
  type FlowOffset,
  findBlock,
  flowPlaceOf,
  indexOfBlock,
  isParting,
  type PreparedBlock,
  type StoryCaret,
} from "@marlevo/layout-engine";
import { letterBox, signAt, textNodesOf } from "../text/textNodes";

/** A stretch of the book's text. */
export interface StorySelection {
  readonly from: StoryCaret;
  /** Behind `from` in the book. */
  readonly to: StoryCaret;
}

/** Where on screen a caret stands in the text of a page. It has no width. */
export function caretBox(page: Element, blocks: readonly PreparedBlock[], caret: StoryCaret): DOMRect | null {
  const block = findBlock(blocks, caret.blockId);
  const place = block ? flowPlaceOf(block.text, caret) : 0;
  const isBefore = (start: number) => (caret.endsLine ? start < place : start <= place);
  const element = sliceElements(page).findLast((it) => it.dataset.block === caret.blockId && isBefore(startOf(it)));
  if (!element) return null;
  const parts = textNodesOf(element);
  let offset = place - startOf(element);
  // Several blanks are drawn as one, and between two lines not at all.
  while (signAt(parts, offset) === " " && signAt(parts, offset - 1) === " ") offset++;
  const [before, after] = [letterBox(parts, offset - 1), letterBox(parts, offset)];
  // A caret before a blank or a soft hyphen stays with its word, whose line may end there.
  const sign = signAt(parts, offset);
  const endsWord = ([" ", "\n"].includes(sign) || isParting(sign)) && signAt(parts, offset - 1) !== "\n";
  if (before && (endsWord || caret.endsLine || !after)) return new DOMRect(before.right, before.top, 0, before.height);
  return after ? new DOMRect(after.left, after.top, 0, after.height) : null;
}

/** What a selection covers on a page, line by line. */
export function selectionBoxes(
  page: Element,
  blocks: readonly PreparedBlock[],
  { from, to }: StorySelection,
): readonly DOMRect[] {
  const first = indexOfBlock(blocks, from.blockId);
  const last = indexOfBlock(blocks, to.blockId);
  if (first < 0) return [];
  const selected = new Map(blocks.slice(first, last + 1).map((block) => [block.id, block]));
  return sliceElements(page).flatMap((element) => {
    const block = selected.get(element.dataset.block ?? "");
    if (!block) return [];
    const start = block.id === from.blockId ? flowPlaceOf(block.text, from) : 0;
    const end = block.id === to.blockId ? flowPlaceOf(block.text, to) : block.text.length;
    return boxesBetween(element, start - startOf(element), end - startOf(element));
  });
}

function sliceElements(page: Element): readonly HTMLElement[] {
  return [...page.querySelectorAll<HTMLElement>("[data-block]")];
}

function startOf({ dataset }: HTMLElement): FlowOffset {
  return Number(dataset.start) as FlowOffset;
}

function boxesBetween(element: HTMLElement, start: number, end: number): readonly DOMRect[] {
  const range = document.createRange();
  return textNodesOf(element).flatMap((part) => {
    const [from, to] = [Math.max(start, part.start), Math.min(end, part.end)];
    if (from >= to) return [];
    range.setStart(part.node, from - part.start);
    range.setEnd(part.node, to - part.start);
    return [...range.getClientRects()].filter(({ width }) => width >= 0.5);
  });
}
