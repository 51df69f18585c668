/*
 * Orders the blocks of each row so that few lines cross. A first order comes from walking through
 * the families; then sweeps, down and up in turn, sort each row by what its nets join it to, and
 * neighbours are swapped and couples turned where that helps. Crossings are counted from the
 * blocks as they stand, so `lineUp` must give each block an x before a count. Sweeps may make
 * things worse, so the best order is kept aside and put back at the end.
 */
import { type Block, type Net, xOf } from "./block";
import { crossings } from "./crossings";
import { addTo, mean } from "./lists";
import type { TreeStyle } from "./treeStyle";

const MOST_SWEEPS = 16;
/** Sweeps that saved nothing, one after the other, before the best order so far is kept. */
const MOST_IDLE = 4;

/** The blocks of each row from left to right: each family in one piece, then whatever saves crossings. */
export function orderRows(blocks: readonly Block[], nets: readonly Net[], style: TreeStyle): readonly Block[][] {
  const rows = familyByFamily(blocks, nets);
  lineUp(rows, style);
  const netsBelow = rows.map((_, row) => nets.filter((net) => net.row === row));
  const count = () => netsBelow.reduce((sum, each) => sum + crossings(each), 0);
  let fewest = count();
  let best = orderOf(rows);
  for (let sweep = 0, idle = 0; idle < MOST_IDLE && sweep < MOST_SWEEPS && fewest > 0; sweep++, idle++) {
    const isDown = sweep % 2 === 0;
    for (const [index, row] of isDown ? rows.entries() : [...rows.entries()].reverse()) {
      // On the way down a row follows the nets above it, on the way up those below it. Rows are
      // lined up again at once, because the next row sorts by these places.
      sortRow(row, netsBelow[isDown ? index - 1 : index] ?? [], isDown);
      lineUp(rows, style);
    }
    for (const [index, row] of rows.entries()) {
      untangle(row, [...(netsBelow[index - 1] ?? []), ...(netsBelow[index] ?? [])], style);
    }
    const now = count();
    if (now >= fewest) continue;
    // The loop adds 1 to `idle` right after this, so it starts again from 0.
    [fewest, idle] = [now, -1];
    best = orderOf(rows);
  }
  // Later sweeps may have turned blocks, so each gets back the side that belongs to the best
  // order.
  const ordered = best.map((row) => row.map(({ block, side }) => Object.assign(block, { side })));
  lineUp(ordered, style);
  return ordered;
}

function orderOf(rows: readonly (readonly Block[])[]) {
  // Copies the rows, which sweeps sort in place, and notes each side, which turning overwrites.
  return rows.map((row) => row.map((block) => ({ block, side: block.side })));
}

function familyByFamily(blocks: readonly Block[], nets: readonly Net[]): Block[][] {
  const { above, below } = tiesIn(nets);
  const rows: Block[][] = Array.from({ length: 1 + Math.max(...blocks.map(({ row }) => row)) }, () => []);
  const placed = new Set<Block>();
  const missing = (block: Block) => (above.get(block) ?? []).filter((top) => !placed.has(top));

  function place(block: Block): void {
    if (placed.has(block)) return;
    placed.add(block);
    rows[block.row]?.push(block);
    const under = [...new Set(below.get(block))];
    const bringsInLaws = new Set(under.filter((each) => missing(each).length > 0));
    // Who brings in-laws stands last, so that these follow at once.
    for (const next of [...under.filter((each) => !bringsInLaws.has(each)), ...bringsInLaws]) {
      place(next);
      // The other parents of a block just placed follow at once, starting from the highest block
      // over them that isn't placed yet, so that their family comes down in one piece.
      for (const top of above.get(next) ?? []) if (!placed.has(top)) place(highestOver(top));
    }
  }

  function highestOver(block: Block): Block {
    const seen = new Set([block]);
    for (let top = block; ; seen.add(top)) {
      const next = missing(top).find((each) => !seen.has(each));
      if (!next) return top;
      top = next;
    }
  }

  // Blocks with nothing above them begin. The second list catches whoever none of them led to;
  // those placed already are passed over.
  for (const root of [...blocks.filter((block) => !above.has(block)), ...blocks]) place(root);
  return rows;
}

function tiesIn(nets: readonly Net[]) {
  const below = new Map<Block, Block[]>();
  const above = new Map<Block, Block[]>();
  for (const { tops, ends } of nets) {
    for (const { block: top } of tops) {
      for (const { block: end } of ends) {
        addTo(below, top, end);
        addTo(above, end, top);
      }
    }
  }
  return { above, below };
}

/** Side by side, as near as they may stand. */
function lineUp(rows: readonly (readonly Block[])[], { gap }: TreeStyle): void {
  for (const row of rows) {
    // Centres the row around 0: widths of 100 and 60 with a gap of 20 take up 180, so the row
    // begins at -90 and the middles are at -40 and 60.
    let x = -row.reduce((sum, { width }) => sum + width + gap, -gap) / 2;
    for (const block of row) {
      block.x = x + block.width / 2;
      x += block.width + gap;
    }
  }
}

function sortRow(row: Block[], nets: readonly Net[], isDown: boolean): void {
  const pulls = new Map<Block, number[]>();
  for (const { tops, ends } of nets) {
    // Going up, a net without ends has nobody below, so its people are drawn towards each other.
    const [own, others] = isDown ? [ends, tops] : [tops, ends.length > 0 ? ends : tops];
    // The port, not the middle of the block, should meet the others: if their mean is 150 and dx
    // is 20, the block wishes for 130, or for 170 when turned.
    for (const { block, dx } of own) addTo(pulls, block, mean(others.map(xOf)) - block.side * dx);
  }
  // A block without nets here wishes to stay where it is.
  const wishes = new Map(row.map((block) => [block, mean(pulls.get(block) ?? [block.x])]));
  row.sort((a, b) => (wishes.get(a) ?? 0) - (wishes.get(b) ?? 0));
}

const MOST_SWAPS = 4;

/** Neighbours change places, and partners sides, as long as that saves crossings. */
function untangle(row: Block[], nets: readonly Net[], style: TreeStyle): void {
  const touching = new Map<Block, Net[]>();
  for (const net of nets) {
    for (const block of new Set([...net.tops, ...net.ends].map((port) => port.block))) addTo(touching, block, net);
  }
  // Swapping neighbours changes only their own order, so the nets that touch them are enough to
  // compare. A net at both counts once.
  const netsAt = (...blocks: readonly Block[]) => [...new Set(blocks.flatMap((block) => touching.get(block) ?? []))];
  // Blocks that hang keep their side, since their rail is at the left. A passing line has no sides
  // to change.
  for (const block of row) if (block.spots.size > 1 && block.stubs.length === 0) turnIfBetter(block, netsAt(block));
  for (let pass = 0, isBetter = true; isBetter && pass < MOST_SWAPS; pass++) {
    isBetter = false;
    for (let i = 0; i + 1 < row.length; i++) {
      const [a, b] = [row[i] as Block, row[i + 1] as Block];
      if (!swapIfBetter(a, b, netsAt(a, b), style)) continue;
      [row[i], row[i + 1]] = [b, a];
      isBetter = true;
    }
  }
}

function turnIfBetter(block: Block, nets: readonly Net[]): void {
  const before = crossings(nets);
  if (before === 0) return;
  const { side } = block;
  block.side = side === 1 ? -1 : 1;
  if (crossings(nets) >= before) block.side = side;
}

function swapIfBetter(a: Block, b: Block, nets: readonly Net[], { gap }: TreeStyle): boolean {
  const before = crossings(nets);
  if (before === 0) return false;
  const [ax, bx] = [a.x, b.x];
  // The pair keeps its outer edges, so no other block moves. Widths of 100 and 60 with a gap of
  // 20, from 0 to 180: b goes to 0 to 60, a to 80 to 180.
  b.x = ax + (b.width - a.width) / 2;
  a.x = b.x + (b.width + a.width) / 2 + gap;
  if (crossings(nets) < before) return true;
  [a.x, b.x] = [ax, bx];
  return false;
}
