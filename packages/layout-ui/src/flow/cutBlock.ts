import { letterBox, signAt, type TextPart, textNodesOf } from "../text/textNodes";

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
      const box = nextLetterBox(parts, middle);
      if (box && columnAt(box.left) >= column) end = middle;
      else cut = middle + 1;
    }
    while (signAt(parts, cut) === " ") cut++;
    return cut;
  });
}

/** Never do more letters without a box follow each other. */
const MAX_UNSEEN = 12;

function nextLetterBox(parts: readonly TextPart[], offset: number): DOMRect | undefined {
  for (let at = offset; at < offset + MAX_UNSEEN; at++) {
    const box = letterBox(parts, at);
    if (box) return box;
  }
  return undefined;
}
