import { type Block, leftOf, type Net, rightOf, xOf } from "./block";
import { addTo, mean, middle } from "./lists";
import type { TreeStyle } from "./treeStyle";

const SWEEPS = 40;
const SWEEPS_BETWEEN_GAPS = 8;

type Rows = readonly (readonly Block[])[];
type Pulls = ReadonlyMap<Block, readonly number[]>;

/** Parents over the middle of their children and children under that of their parents, as far as their row has room. */
export function spreadRows(rows: Rows, nets: readonly Net[], style: TreeStyle): void {
  const netsBelow = rows.map((_, row) => nets.filter((net) => net.row === row && net.ends.length > 0));
  const heads = new Set(nets.flatMap(({ tops }) => tops.map(({ block }) => block)));
  for (let sweep = 0; sweep < SWEEPS; sweep++) {
    const isDown = sweep % 2 === 0;
    for (const [index, row] of isDown ? rows.entries() : [...rows.entries()].reverse()) {
      const pulls = isDown ? pullsFromAbove(netsBelow[index - 1] ?? [], heads) : pullsFromBelow(netsBelow[index] ?? []);
      settle(row, pulls, style);
    }
    if ((sweep + 1) % SWEEPS_BETWEEN_GAPS === 0) closeGaps(rows, nets, style);
  }
}

function pullsFromBelow(nets: readonly Net[]): Pulls {
  const pulls = new Map<Block, number[]>();
  for (const { tops, ends } of nets) {
    const shift = middle(ends.map(xOf)) - middle(tops.map(xOf));
    for (const { block } of tops) addTo(pulls, block, shift);
  }
  return pulls;
}

/** Brothers and sisters draw together, those without a family of their own the most. */
function pullsFromAbove(nets: readonly Net[], heads: ReadonlySet<Block>): Pulls {
  const pulls = new Map<Block, number[]>();
  for (const { tops, ends } of nets) {
    const target = middle(tops.map(xOf));
    const shift = target - middle(ends.map(xOf));
    for (const port of ends) {
      addTo(pulls, port.block, shift + (heads.has(port.block) ? 0.03 : 0.4) * (target - xOf(port)));
    }
  }
  return pulls;
}

/** As near to their wishes as order and gaps allow: those who would overlap share the mean of their wishes. */
function settle(row: readonly Block[], pulls: Pulls, { gap }: TreeStyle): void {
  const starts: number[] = [];
  const pools: { sum: number; weight: number; count: number }[] = [];
  row.forEach((block, index) => {
    const before = row[index - 1];
    const start = before ? (starts[index - 1] ?? 0) + (before.width + block.width) / 2 + gap : 0;
    starts.push(start);
    const pull = pulls.get(block);
    const weight = pull ? 1 : 0.05;
    let pool = { sum: (block.x + mean(pull ?? []) - start) * weight, weight, count: 1 };
    for (let last = pools.at(-1); last && last.sum / last.weight >= pool.sum / pool.weight; last = pools.at(-1)) {
      pools.pop();
      pool = { sum: last.sum + pool.sum, weight: last.weight + pool.weight, count: last.count + pool.count };
    }
    pools.push(pool);
  });
  const places = pools.flatMap(({ sum, weight, count }) => Array.from({ length: count }, () => sum / weight));
  row.forEach((block, index) => {
    block.x = (places[index] ?? 0) + (starts[index] ?? 0);
  });
}

/** What stands to the right of a gap comes nearer, if that shortens the lines. */
function closeGaps(rows: Rows, nets: readonly Net[], { gap }: TreeStyle): void {
  let length = lengthOf(nets);
  const edges = [...new Set(rows.flat().map(leftOf))].sort((a, b) => a - b);
  for (const edge of edges) {
    const { right, room } = besideGap(rows, edge, gap);
    if (room < 1 || room === Infinity) continue;
    for (const block of right) block.x -= room;
    const now = lengthOf(nets);
    if (now < length) length = now;
    else for (const block of right) block.x += room;
  }
}

/** Everything from an edge on, and how far all of it could come nearer. */
function besideGap(rows: Rows, edge: number, gap: number) {
  const right: Block[] = [];
  let room = Infinity;
  for (const row of rows) {
    const index = row.findIndex((block) => leftOf(block) >= edge);
    const [before, after] = [row[index - 1], row[index]];
    if (!after) continue;
    right.push(...row.slice(index));
    if (before) room = Math.min(room, leftOf(after) - rightOf(before) - gap);
  }
  return { right, room };
}

/** Of the level strokes. */
function lengthOf(nets: readonly Net[]): number {
  return nets.reduce((sum, { tops, ends }) => {
    const xs = [...tops, ...ends].map(xOf);
    return sum + Math.max(...xs) - Math.min(...xs);
  }, 0);
}
