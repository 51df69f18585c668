import { BLOCK_END, type LettersAround } from "@marlevo/core";
import {
  type FlowOffset,
  findBlock,
  isParting,
  type PreparedBlock,
  parseBlockId,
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
  const around = lettersAround(slice, part.start + position.offset);
  return { blockId: block.id, offset: toPlain(block.text, place), around, ...(startsLine && { startsLine }) };
}

const LETTERS = 40;

/** As the page shows them, whose text may be an older one. */
function lettersAround(slice: HTMLElement, offset: number): LettersAround {
  const page = slice.closest(".mlv-page")?.querySelectorAll<HTMLElement>("[data-block]") ?? [];
  const slices = [...page].filter((other) => sceneOf(other) === sceneOf(slice));
  const place = slices.indexOf(slice);
  const text = slice.textContent;
  const before = textOf(slices.slice(0, place)) + startOf(slice) + plain(text.slice(0, offset));
  const after = plain(text.slice(offset)) + textOf(slices.slice(place + 1));
  return { before: before.slice(-LETTERS), after: after.slice(0, LETTERS) };
}

function sceneOf({ dataset }: HTMLElement): string | undefined {
  return parseBlockId(dataset.block ?? "")?.nodeId;
}

function textOf(slices: readonly HTMLElement[]): string {
  return slices.map((slice) => startOf(slice) + plain(slice.textContent)).join("");
}

function startOf({ dataset }: HTMLElement): string {
  return dataset.start === "0" ? BLOCK_END : "";
}

function plain(text: string): string {
  return text
    .split("")
    .filter((sign) => !isParting(sign))
    .join("");
}
