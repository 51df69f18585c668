import { type Flow, locateCaret, type StoryCaret, sizeOfSlot } from "@marlevo/layout-engine";
import { caretBox } from "../caret/storyBoxes";
import { withDrawnSlot } from "./drawnSlot";
import { linesOf, type StoryLine } from "./linesOf";

const WAYS = { ArrowUp: -1, ArrowDown: 1, PageUp: -1, PageDown: 1, Home: 0, End: 0 } as const;

export type LineKey = keyof typeof WAYS;

export interface LineStep {
  readonly caret: StoryCaret;
  /** How far to the right the caret wants to be on the next lines too. */
  readonly x?: number;
}

export function isLineKey(key: string): key is LineKey {
  return Object.hasOwn(WAYS, key);
}

/**
 * Where a key leads that follows the lines. The pages alone know them: the editor of the text has no hyphens.
 * null at the ends of the book.
 */
export function stepByLine(flow: Flow, caret: StoryCaret, key: LineKey, wantedX?: number): LineStep | null {
  const found = locateCaret(flow, caret);
  if (!found) return null;
  const way = WAYS[key];
  const turnsPage = key === "PageUp" || key === "PageDown";
  const start = withLines(flow, found.slot, (lines, text) => {
    const box = caretBox(text, flow.blocks, caret);
    if (!box) return null;
    const y = box.top + box.height / 2;
    const isFirst = caret.offset === 0; // a drop cap reaches below its line
    const line = lines.findIndex(({ blockId, bottom }) => (isFirst ? blockId === caret.blockId : bottom > y));
    if (way === 0) return { y, caret: lines[line]?.caretAt(key === "Home" ? -Infinity : Infinity) };
    const x = wantedX ?? box.left;
    return { x, y, caret: turnsPage ? undefined : lines[line + way]?.caretAt(x) };
  });
  if (!start) return null;
  const { x = 0, y } = start;
  let next = start.caret;
  for (let slot = found.slot + way; !next && way !== 0 && flow.slots[slot]; slot += way) {
    next = withLines(flow, slot, (lines) => {
      const line = turnsPage ? (lines.find(({ bottom }) => bottom > y) ?? lines.at(-1)) : lines.at(way > 0 ? 0 : -1);
      return line?.caretAt(x);
    });
  }
  return next ? { caret: next, x } : null;
}

function withLines<Result>(
  { blocks, plan, slots }: Flow,
  slot: number,
  measure: (lines: readonly StoryLine[], text: HTMLElement) => Result,
): Result {
  return withDrawnSlot(slots[slot] ?? [], sizeOfSlot(plan, slot), (text) => measure(linesOf(text, blocks), text));
}
