import type { FamilyLine, Spot } from "./familyDrawing";

/** What stands in a row as one: partners, a small branch whose people hang from one line, or a line on its way down. */
export interface Block {
  readonly row: number;
  /** From the upper end of its middle to the middle of each box. */
  readonly spots: ReadonlyMap<string, Spot>;
  readonly width: number;
  readonly height: number;
  /** Where boxes hang from the line at its left edge. */
  readonly stubs: readonly number[];
  /** Between people of the block. */
  readonly lines: readonly FamilyLine[];
  /** Its middle. */
  x: number;
  /** Partners may stand the other way round. */
  side: 1 | -1;
}

/** Where a line meets a block. */
export interface Port {
  readonly block: Block;
  /** From the middle of the block. */
  dx: number;
  /** From the upper edge of the block, where a line leaves it. */
  readonly dy: number;
}

/** The part of a line between one row and the next: all of its ports are joined. */
export interface Net {
  readonly row: number;
  /** Its place among the lines. */
  readonly line: number;
  readonly tops: readonly Port[];
  readonly ends: readonly Port[];
  lane: number;
}

export function newBlock(row: number, parts: Partial<Omit<Block, "row" | "x" | "side">> = {}): Block {
  return { row, spots: new Map(), width: 0, height: 0, stubs: [], lines: [], ...parts, x: 0, side: 1 };
}

export function xOf({ block, dx }: Port): number {
  return block.x + block.side * dx;
}

export function leftOf({ x, width }: Block): number {
  return x - width / 2;
}

export function rightOf({ x, width }: Block): number {
  return x + width / 2;
}
