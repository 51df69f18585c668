/*
 * Finds brothers and sisters whose branches are small enough to hang, and makes one block of each
 * column of them. Households are taken from the top down, and whoever hangs in a block already is
 * left out further down. Inside a block people are listed depth first, each partner right below
 * the first of the couple and children after both; the heights, the inner lines and the stubs all
 * rely on that order.
 */
import { type Block, newBlock } from "./block";
import type { Branch, Branches } from "./branches";
import type { FamilyLine, Spot, Stroke } from "./familyDrawing";
import type { Household, Kin } from "./kin";
import { HANGING_GAP, RAIL, type TreeStyle } from "./treeStyle";

/** Small branches of brothers and sisters hang below each other, in columns of about the same height. */
export function hangingBlocks({ households, rowOf }: Kin, { branchOf }: Branches, style: TreeStyle): readonly Block[] {
  const { tallest } = style;
  if (tallest < 2) return [];
  const hanging = new Set<string>();
  const blocks: Block[] = [];
  const upperFirst = households.toSorted((a, b) => rowOf(a.parents[0] ?? "") - rowOf(b.parents[0] ?? ""));
  for (const household of upperFirst) {
    const row = rowBelow(household, rowOf);
    // A child whom a partner pulled to a lower row is left out, as the block begins right below
    // the parents. So is one for whom `branchOf` gives nothing.
    const branches = household.children.flatMap((id) =>
      hanging.has(id) || rowOf(id) !== row ? [] : (branchOf(id, tallest) ?? []),
    );
    // One person alone gains nothing by hanging.
    if (sizeOf(branches) < 2) continue;
    for (const column of inColumns(branches, tallest)) {
      const block = hang(column, row, style);
      for (const id of block.spots.keys()) hanging.add(id);
      blocks.push(block);
    }
  }
  return blocks;
}

function rowBelow({ parents }: Household, rowOf: Kin["rowOf"]): number {
  return Math.max(...parents.map(rowOf)) + 1;
}

function sizeOf(branches: readonly Branch[]): number {
  return branches.reduce((sum, { size }) => sum + size, 0);
}

function inColumns(branches: readonly Branch[], tallest: number): readonly (readonly Branch[])[] {
  const size = sizeOf(branches);
  // The even share of a column. Seven branches of size 1 with a tallest of 6 need two columns, so
  // the share is 3.5.
  const each = size / Math.ceil(size / tallest);
  const columns: Branch[][] = [[]];
  for (const branch of branches) {
    const filled = sizeOf(columns.at(-1) ?? []);
    // A branch opens a new column if it would pass the limit, or if more than half of it would lie
    // beyond the share. With a share of 3.5 the seven fall into columns of 4 and 3. An empty
    // column takes its first branch whatever the size.
    if (filled > 0 && (filled + branch.size > tallest || filled + branch.size / 2 > each)) columns.push([]);
    columns.at(-1)?.push(branch);
  }
  return columns;
}

/** Of the children of somebody who hangs. */
const INDENT = 14;

interface Hanging {
  readonly id: string;
  readonly depth: number;
}

/** Like the lines of a table of contents: each generation further to the right. */
function hang(branches: readonly Branch[], row: number, { box }: TreeStyle): Block {
  const step = box.height + HANGING_GAP;
  const people = branches.flatMap((branch) => entriesOf(branch, 0));
  // Room for the rail at the left, one box, and the deepest indent: 28 more if the deepest is at
  // depth 2.
  const width = RAIL + box.width + Math.max(...people.map(({ depth }) => depth)) * INDENT;
  const spots = new Map(
    people.map(({ id, depth }, i): [string, Spot] => {
      // Measured from the middle of the block across and from its top down. At depth 0 a box
      // begins RAIL from the left edge; the deepest one ends at the right edge.
      return [id, { x: RAIL - width / 2 + depth * INDENT + box.width / 2, y: i * step + box.height / 2 }];
    }),
  );
  const spotOf = (id: string) => spots.get(id) as Spot;
  return newBlock(row, {
    spots,
    lines: branches.flatMap((branch) => linesOf(branch, spotOf, box)),
    stubs: branches.map(({ couple: [first = ""] }) => spotOf(first).y),
    width,
    height: people.length * step - HANGING_GAP,
  });
}

function entriesOf({ couple, children }: Branch, depth: number): readonly Hanging[] {
  return [...couple.map((id) => ({ id, depth })), ...children.flatMap((child) => entriesOf(child, depth + 1))];
}

function linesOf(
  { couple, children }: Branch,
  spotOf: (id: string) => Spot,
  box: TreeStyle["box"],
): readonly FamilyLine[] {
  const lines: FamilyLine[] = [];
  const [first = "", partner] = couple;
  if (partner) lines.push(lineDown(couple, spotOf(first), box));
  if (children.length === 0) return lines;
  const heads = children.map(({ couple: [head = ""] }) => head);
  const lowest = spotOf(partner ?? first);
  // The children's boxes begin INDENT further right than the parents' do. The upright stands RAIL
  // before that, so that each level stroke ends at a box.
  const x = lowest.x - box.width / 2 + INDENT - RAIL;
  const levels = heads.map((id) => spotOf(id).y);
  // Naming parents and children together lets `netsBetween` see that this household is drawn, so
  // it makes no net for it.
  lines.push({
    kind: "parent",
    people: [...couple, ...heads],
    strokes: [[x, lowest.y + box.height / 2, x, levels.at(-1) ?? 0], ...levels.map((y): Stroke => [x, y, x + RAIL, y])],
  });
  return [...lines, ...children.flatMap((child) => linesOf(child, spotOf, box))];
}

/** Between partners who stand below each other. */
export function lineDown(couple: readonly string[], { x, y }: Spot, { height }: TreeStyle["box"]): FamilyLine {
  // Reaches the next box only if that stands HANGING_GAP below, as it does in `hang` and in
  // `upright`.
  const bottom = y + height / 2;
  return { kind: "partner", people: couple, strokes: [[x, bottom, x, bottom + HANGING_GAP]] };
}
