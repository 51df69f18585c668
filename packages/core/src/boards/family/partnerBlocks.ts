/*
 * Makes blocks of the people who stand in rows. Pairs are first turned into neighbours, at most
 * two for each person and never in a ring; the neighbours are then followed from one end to the
 * other as a chain, and each chain becomes one block. A chain is drawn level, or upright if it is
 * a couple in a narrow style. Spots are measured from the middle of the block across and from its
 * top down.
 */
import { type Block, newBlock } from "./block";
import type { Branches } from "./branches";
import type { FamilyLine, Spot } from "./familyDrawing";
import { lineDown } from "./hangingBlocks";
import { householdKey, type Kin, pairsIn } from "./kin";
import { HANGING_GAP, type TreeStyle } from "./treeStyle";

/** Everybody who doesn't hang, beside those with whom they are married or have children. */
export function partnerBlocks(
  kin: Kin,
  { marriedIn }: Branches,
  isHanging: (id: string) => boolean,
  style: TreeStyle,
): readonly Block[] {
  // The key sorts the two, so it doesn't matter from whom the link goes.
  const married = new Set(kin.partners.map(({ from, to }) => householdKey([from, to])));
  return chainsIn(kin, isHanging).map((chain) => {
    const row = kin.rowOf(chain[0] ?? "");
    const head = chain.length === 2 && style.isNarrow ? chain.find((id) => marriedIn(id)) : undefined;
    if (head) return upright([head, marriedIn(head) as string], row, style);
    return level(chain, row, (a, b) => married.has(householdKey([a, b])), style);
  });
}

/** Nobody has more than two neighbours: a third partner stands elsewhere in the row. */
function chainsIn(kin: Kin, isHanging: (id: string) => boolean): readonly (readonly string[])[] {
  const neighbours = neighboursIn(kin);
  const placed = new Set<string>();
  const chains: string[][] = [];
  for (const first of kin.people) {
    // A chain starts only at somebody with one neighbour or none. Whoever has two is reached from
    // an end, and there is one because no ring is ever made.
    if (isHanging(first) || placed.has(first) || (neighbours.get(first)?.length ?? 0) > 1) continue;
    const chain = [first];
    for (let next = neighbours.get(first)?.[0]; next; next = neighbours.get(next)?.find((id) => !chain.includes(id))) {
      chain.push(next);
    }
    for (const id of chain) placed.add(id);
    chains.push(chain);
  }
  return chains;
}

function neighboursIn(kin: Kin): ReadonlyMap<string, readonly string[]> {
  const neighbours = new Map<string, string[]>(kin.people.map((id) => [id, []]));
  const chainOf = new Map(kin.people.map((id) => [id, new Set([id])]));
  // Partners come before parents of the same child, so marriages take the places beside a person
  // first.
  for (const [a = "", b = "", ...more] of pairsIn(kin)) {
    const [besideA, besideB] = [neighbours.get(a), neighbours.get(b)];
    if (!besideA || !besideB || more.length > 0 || kin.rowOf(a) !== kin.rowOf(b)) continue;
    // Somebody in the same chain is refused. After a and b, then b and c, the pair c and a would
    // close a ring. A couple who are also parents together come twice, and the second time changes
    // nothing.
    if (besideA.length > 1 || besideB.length > 1 || chainOf.get(a)?.has(b)) continue;
    besideA.push(b);
    besideB.push(a);
    const joined = new Set([...(chainOf.get(a) ?? []), ...(chainOf.get(b) ?? [])]);
    for (const id of joined) chainOf.set(id, joined);
  }
  return neighbours;
}

function upright(couple: readonly string[], row: number, { box }: TreeStyle): Block {
  const spots = new Map(
    couple.map((id, i): [string, Spot] => [id, { x: 0, y: box.height / 2 + i * (box.height + HANGING_GAP) }]),
  );
  const lines = [lineDown(couple, { x: 0, y: box.height / 2 }, box)];
  return newBlock(row, { spots, lines, width: box.width, height: 2 * box.height + HANGING_GAP });
}

function level(
  chain: readonly string[],
  row: number,
  areMarried: (a: string, b: string) => boolean,
  { box, coupleGap }: TreeStyle,
): Block {
  const step = box.width + coupleGap;
  const y = box.height / 2;
  // Two people stand half a step to either side of 0; three stand at -1, 0 and 1 step.
  const xAt = (index: number) => (index - (chain.length - 1) / 2) * step;
  const lines = chain.slice(1).flatMap((id, i): FamilyLine[] => {
    const before = chain[i] as string;
    // The left edge of the right box, so the stroke just fills the gap. Parents who aren't
    // partners get no stroke, and `portBetween` then finds no line to start from.
    const right = xAt(i + 1) - box.width / 2;
    return areMarried(before, id)
      ? [{ kind: "partner", people: [before, id], strokes: [[right - coupleGap, y, right, y]] }]
      : [];
  });
  const spots = new Map(chain.map((id, i) => [id, { x: xAt(i), y }]));
  return newBlock(row, { spots, lines, width: chain.length * step - coupleGap, height: box.height });
}
