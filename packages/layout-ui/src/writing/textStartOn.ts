import { type Flow, pageOfSlot, type StoryCaret } from "@marlevo/layout-engine";
import { caretAt, isWritable } from "./linesOf";

/** Where the author can begin to write on a page. null where the book has no text. */
export function textStartOn({ plan, slots }: Flow, page: number): StoryCaret | null {
  const first = slots
    .filter((_, index) => pageOfSlot(plan, index) === page)
    .flat()
    .find(({ block }) => isWritable(block));
  return first ? caretAt(first.block, first.start, false) : null;
}
