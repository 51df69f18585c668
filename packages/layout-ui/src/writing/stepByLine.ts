import { type Flow, flowPlaceOf, locateCaret, pageOfSlot, type StoryCaret, sizeOfSlot } from "@marlevo/layout-engine";
import { caretBox } from "../caret/storyBoxes";
import { withDrawnSlot } from "./drawnSlot";
import { linesOf, middleOf, type StoryLine } from "./linesOf";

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
  const place = flowPlaceOf(found.slice.block.text, caret);
  const turnsPage = key === "PageUp" || key === "PageDown";
  const start = withLines(flow, found.slot, (lines, text) => {
    const box = caretBox(text, flow.blocks, caret);
    if (!box) return null;
    const y = middleOf(box);
    const isInCap = ({ blockId, capEnd }: StoryLine) => blockId === caret.blockId && place <= capEnd;
    const line = lines.findIndex((it) => it.bottom > y || isInCap(it));
    if (way === 0) return { y, caret: lines[line]?.caretAt(key === "Home" ? -Infinity : Infinity) };
    const x = wantedX ?? box.left;
    return { x, y, caret: turnsPage ? undefined : lines[line + way]?.caretAt(x) };
  });
  if (!start) return null;
  const { x = 0, y } = start;
  const next = start.caret ?? (turnsPage ? turnPage(flow, found.slot, way, x, y) : leaveSlot(flow, found.slot, way, x));
  return next ? { caret: next, x } : null;
}

function leaveSlot(flow: Flow, from: number, way: number, x: number): StoryCaret | undefined {
  let next: StoryCaret | undefined;
  for (let slot = from + way; !next && way !== 0 && flow.slots[slot]; slot += way) {
    next = withLines(flow, slot, (lines) => lines.at(way > 0 ? 0 : -1)?.caretAt(x));
  }
  return next;
}

/** To the same height of the next page with text. Beside a picture a page has several places for it. */
function turnPage(flow: Flow, from: number, way: number, x: number, y: number): StoryCaret | undefined {
  const pages = flow.slots.map((_, slot) => pageOfSlot(flow.plan, slot));
  const last = pages.at(-1) ?? 0;
  for (let page = (pages[from] ?? 0) + way; page >= 0 && page <= last; page += way) {
    const found = pages.flatMap((it, slot) => (it === page ? withLines(flow, slot, nearestTo) : []));
    const [nearest] = found.sort((a, b) => a.awayPx - b.awayPx);
    if (nearest) return nearest.caret;
  }
  return undefined;

  function nearestTo(lines: readonly StoryLine[]) {
    const line = lines.find(({ bottom }) => bottom > y) ?? lines.at(-1);
    return line ? [{ caret: line.caretAt(x), awayPx: Math.abs(middleOf(line) - y) }] : [];
  }
}

/** Draws a slot where it lies beside the other text of its page, whose margins may be those of the other side. */
function withLines<Result>(
  { blocks, plan, slots }: Flow,
  slot: number,
  measure: (lines: readonly StoryLine[], text: HTMLElement) => Result,
): Result {
  const { page, frame } = plan.slots[slot] ?? {};
  const left = Math.min(...plan.slots.filter((it) => it.page === page).map((it) => it.frame.x));
  const place = { x: frame ? frame.x - left : 0, y: frame?.y ?? 0, ...sizeOfSlot(plan, slot) };
  return withDrawnSlot(slots[slot] ?? [], place, (text) => measure(linesOf(text, blocks), text));
}
