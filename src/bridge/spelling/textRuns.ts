import { countWhile } from "@marlevo/core";
/** Text that reads as one piece, though bold or a note may split it into several nodes. */
export interface TextRun {
  readonly text: string;
  readonly pieces: readonly Piece[];
}

interface Piece {
  readonly node: Text;
  readonly start: number;
}

export interface Word {
  readonly text: string;
  readonly start: number;
  readonly end: number;
}

/** The words to check. What holds a digit is no word, and a scream of sixty letters needs no dictionary. */
export function wordsIn(text: string): Word[] {
  return [...text.matchAll(/[\p{L}\p{M}\p{N}\u00AD]+(?:['’-][\p{L}\p{M}\p{N}\u00AD]+)*/gu)]
    .filter(([word]) => word.length <= 60 && !/\p{N}/u.test(word))
    .map(({ 0: word, index }) => ({ text: word, start: index, end: index + word.length }));
}

/** The text of an editable element between two heights of the window, in its order. */
export function readRuns(root: Element, top = Number.NEGATIVE_INFINITY, bottom = Number.POSITIVE_INFINITY): TextRun[] {
  const runs: TextRun[] = [];
  let text = "";
  let pieces: Piece[] = [];

  function endRun(): void {
    if (pieces.length > 0) runs.push({ text, pieces });
    text = "";
    pieces = [];
  }

  function read(parent: Element): void {
    for (let node = firstBelow(parent, top); node; node = node.nextSibling) {
      if (node instanceof Text) {
        pieces.push({ node, start: text.length });
        text += node.data;
      }
      if (!(node instanceof HTMLElement)) continue;
      if (node.contentEditable === "false") {
        if (node.textContent) endRun(); // without text, such as a note's sign, it may stand inside a word
        continue;
      }
      const box = node.getBoundingClientRect();
      if (box.top > bottom) return;
      if (!INLINE.has(node.tagName)) endRun();
      if (box.bottom >= top) read(node);
      if (!INLINE.has(node.tagName)) endRun();
    }
  }

  read(root);
  endRun();
  return runs;
}

/** Where the caret stands in the run; -1: elsewhere. */
export function indexOf(run: TextRun, node: Node, offset: number): number {
  const piece = run.pieces.find((one) => one.node === node);
  return piece ? piece.start + offset : -1;
}

/** Where a word lies in the page. */
export function placeOf(run: TextRun, { start, end }: Word): StaticRangeInit {
  const first = pieceAt(run, start);
  const last = pieceAt(run, end - 1);
  return {
    startContainer: first.node,
    startOffset: start - first.start,
    endContainer: last.node,
    endOffset: end - last.start,
  };
}

export function toRange(place: StaticRangeInit): Range {
  const range = new Range();
  range.setStart(place.startContainer, place.startOffset);
  range.setEnd(place.endContainer, place.endOffset);
  return range;
}

/** The paragraph, or whatever else holds the lines around a text. */
export function blockAround(text: Node): Element | null {
  let block = text.parentElement;
  while (block && INLINE.has(block.tagName)) block = block.parentElement;
  return block;
}

const INLINE = new Set(
  "A ABBR B BDI BDO CITE CODE DEL DFN EM FONT I INS KBD MARK Q S SAMP SMALL SPAN STRONG SUB SUP TIME U VAR".split(" "),
);

function pieceAt(run: TextRun, index: number): Piece {
  const piece = run.pieces.findLast(({ start }) => start <= index);
  if (!piece) throw new RangeError(`No text at ${index}`);
  return piece;
}

/** A scene can hold thousands of paragraphs, one below the other: those above the window are skipped by halving. */
function firstBelow(parent: Element, top: number): Node | null {
  const { children } = parent;
  if (children.length <= 32) return parent.firstChild;
  const above = countWhile(children.length - 1, (i) => (children[i]?.getBoundingClientRect().bottom ?? top) < top);
  return above === 0 ? parent.firstChild : (children[above] ?? null);
}
