import type { FlowOffset, FlowSlice } from "@marlevo/layout-engine";
import { type FrameToFill, withWholeWordAfter } from "./chosenLines";

/**
 * The parts of a text that ends a page behind each cut: behind so many of its lines if they were chosen, else of its letters.
 * No page ends within a word if it needn't.
 */
export function cutSlice(slice: FlowSlice, cuts: readonly number[], frame: FrameToFill): readonly FlowSlice[] {
  const parts: FlowSlice[] = [];
  let rest = slice;
  for (const [index, cut] of cuts.entries()) {
    if (!rest.lines) {
      const end = (slice.start + cut) as FlowOffset;
      parts.push({ ...rest, end });
      rest = { ...rest, start: end };
      continue;
    }
    const count = cut - (cuts[index - 1] ?? 0);
    const { lines = [], ...whole } = withWholeWordAfter(count, rest, frame);
    const end = lines[count - 1]?.end ?? whole.start;
    parts.push({ ...whole, end, lines: lines.slice(0, count) });
    rest = { ...whole, start: end, lines: lines.slice(count) };
  }
  return [...parts, rest];
}
