import {
  type FlowOffset,
  findBlock,
  isParting,
  type PreparedBlock,
  type StoryCaret,
  toPlain,
} from "@marlevo/layout-engine";
import { textNodesOf } from "../text/textNodes";

/** The place in the book's text under a point of the window, or null where there is none. */
export function storyHitAt(x: number, y: number, blocks: readonly PreparedBlock[]): StoryCaret | null {
  const position = document.caretPositionFromPoint(x, y);
  const slice = position?.offsetNode.parentElement?.closest<HTMLElement>("[data-block]");
  const part = slice && textNodesOf(slice).find(({ node }) => node === position?.offsetNode);
  const block = part && findBlock(blocks, slice.dataset.block ?? "");
  if (!block || !position) return null;
  const place = (Number(slice.dataset.start) + part.start + position.offset) as FlowOffset;
  const startsLine = isParting(block.text[place - 1]);
  const drawn = slice.textContent;
  const at = part.start + position.offset;
  const around = { before: plain(drawn.slice(0, at)).slice(-LETTERS), after: plain(drawn.slice(at)).slice(0, LETTERS) };
  return { blockId: block.id, offset: toPlain(block.text, place), around, ...(startsLine && { startsLine }) };
}

const LETTERS = 40;

function plain(text: string): string {
  return text
    .split("")
    .filter((sign) => !isParting(sign))
    .join("");
}
