import { beginsPage, type FlowSlice, LAST_PAGE_LINES } from "@marlevo/layout-engine";

/** Has the last lines of a chapter go over together, or its last page would look like a mistake. */
export function keepLastLines(slices: readonly FlowSlice[], elements: readonly HTMLElement[]): void {
  let missing = 0;
  for (const [index, { style }] of [...elements.entries()].reverse()) {
    const { block, lines } = slices[index] as FlowSlice;
    const next = slices[index + 1];
    if (!next || beginsPage(next.block.style)) missing = LAST_PAGE_LINES;
    if (missing <= 0 || beginsPage(block.style)) continue;
    // Where the engine breaks the lines, it is found out later whether they are too few to be cut.
    if (!lines || lines.length >= Number(style.orphans) + missing) {
      style.widows = `${Math.max(Number(style.widows), missing)}`;
    } else style.breakInside = "avoid-column";
    missing -= lines?.length ?? missing;
    const previous = elements[index - 1];
    if (missing > 0 && previous) previous.style.breakAfter = "avoid-column";
  }
}
