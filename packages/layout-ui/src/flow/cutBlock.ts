import { type TextPart, textNodesOf } from "../text/textNodes";

/** Where in an element's text each of the later columns begins. The blank that ends a page stays there. */
export function cutBlock(
  element: HTMLElement,
  laterColumns: readonly number[],
  columnAt: (x: number) => number,
): readonly number[] {
  const parts = textNodesOf(element);
  const length = parts.at(-1)?.end ?? 0;
  let cut = 0;
  return laterColumns.map((column) => {
    let end = length;
    while (cut < end) {
      const middle = Math.floor((cut + end) / 2);
      const x = leftOfNextLetter(parts, middle);
      if (x !== null && columnAt(x) >= column) end = middle;
      else cut = middle + 1;
    }
    while (signAt(parts, cut) === " ") cut++;
    return cut;
  });
}

/** Soft hyphens and blanks at a line's end may have no box; so many never follow each other. */
const MAX_UNSEEN = 12;

/** Null when no letter follows that can be seen. */
function leftOfNextLetter(parts: readonly TextPart[], offset: number): number | null {
  const range = document.createRange();
  for (let at = offset; at < offset + MAX_UNSEEN; at++) {
    const part = partAt(parts, at);
    if (!part) return null;
    range.setStart(part.node, at - part.start);
    range.setEnd(part.node, at - part.start + 1);
    // The first letter of a page also has an empty box at the end of the page before.
    const box = [...range.getClientRects()].findLast(({ width, height }) => width > 0.01 || height > 0.01);
    if (box) return box.left;
  }
  return null;
}

function signAt(parts: readonly TextPart[], offset: number): string | undefined {
  const part = partAt(parts, offset);
  return part?.node.data[offset - part.start];
}

function partAt(parts: readonly TextPart[], offset: number): TextPart | undefined {
  return parts.find(({ start, end }) => start <= offset && offset < end);
}
