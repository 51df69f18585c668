import { expect, test } from "vitest";
import type { Flow } from "../flow/flow";
import { flowPlan } from "../flow/flowPlan";
import type { PreparedBlock } from "../flow/preparedBlock";
import { bookOf } from "../pages/book.fixture";
import { flowPlaceOf, locateCaret, resolveCaret, toPlain } from "./storyCaret";
import type { FlowOffset, LetterOffset } from "./textOffset";

const block = (id: string, text: string) => ({ id, text }) as PreparedBlock;
const word = block("a#1", "ca\u00ADmi\u00ADno");
const caretAt = (blockId: string, offset: number, startsLine = false) => ({
  blockId,
  offset: offset as LetterOffset,
  startsLine,
});

test("soft hyphens are no letters, and a caret stands before them unless it starts a line", () => {
  expect([0, 2, 3, 4, 8, 99].map((offset) => toPlain(word.text, offset as FlowOffset))).toEqual([0, 2, 2, 3, 6, 6]);
  expect([0, 2, 3, 6, 9].map((letters) => flowPlaceOf(word.text, caretAt("a#1", letters)))).toEqual([0, 2, 4, 8, 8]);
  expect(flowPlaceOf(word.text, caretAt("a#1", 2, true))).toBe(3);
  expect(toPlain("\u200B", 1 as FlowOffset)).toBe(0);
});

test("between two pages a caret stands on the second, but behind a hyphen on the first", () => {
  const slice = (start: number, end: number) => ({ block: word, start: start as FlowOffset, end: end as FlowOffset });
  const flow: Flow = {
    blocks: [word],
    plan: flowPlan(bookOf(0)),
    slots: [[slice(0, 3)], [], [slice(3, 7)], [slice(7, 8)]],
  };
  const slotAt = (letters: number, startsLine?: boolean) =>
    locateCaret(flow, caretAt("a#1", letters, startsLine))?.slot;
  expect([slotAt(2), slotAt(2, true), slotAt(5), slotAt(6)]).toEqual([0, 2, 3, 3]);
  expect(locateCaret(flow, caretAt("b#1", 0))).toBeNull();
});

test("a caret in an empty paragraph shows at the nearest text of its scene", () => {
  const blocks = [block("a#1", "u\u00ADno"), block("a#sep", "* * *"), block("a#4", "dos"), block("b#2", "tres")];
  const shownAt = (id: string) => {
    const caret = resolveCaret(blocks, caretAt(id, 0));
    return caret && `${caret.blockId} ${caret.offset}`;
  };
  expect(["a#4", "a#3", "a#9", "b#0", "c#0", "x"].map(shownAt)).toEqual([
    "a#4 0",
    "a#1 3",
    "a#4 3",
    "b#2 0",
    null,
    null,
  ]);
});
