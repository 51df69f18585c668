import type { Spot } from "../family/familyDrawing";
import type { GraphData } from "../graph";
import { arrange, stepsBetween } from "./arrange";
import { drawLinks } from "./drawLinks";
import { makeRoom } from "./makeRoom";
import type { Net } from "./net";
import { NETWORK_BOX, type NetworkDrawing } from "./networkDrawing";
import { isNewThingPlace } from "./newThingPlace";

/** From here on a network is a cloud: it gets more ground, and its crossings are no longer counted. */
const DENSE = 100;

/**
 * Draws a network so that each link can be told from the others: no line runs through a box or along another line.
 * What the author moved stays where it is; the others find their places among them. Of some arrangements the one wins in
 * which the fewest links run into something, cross, or make the whole large.
 */
export function drawNetwork({ nodes, links }: GraphData): NetworkDrawing {
  const indexOf = new Map(nodes.map(({ id }, index) => [id, index]));
  const ends = links.map(({ from, to }) => [indexOf.get(from) ?? 0, indexOf.get(to) ?? 0] as const);
  const isFixed = nodes.map((node) => !isNewThingPlace(node));
  let best: (Omit<NetworkDrawing, "box"> & { cost: number }) | undefined;
  for (const { spots } of arrangements({ spots: nodes, ends, isFixed })) {
    const places = new Map(
      nodes.map(({ id }, i) => [id, { x: Math.round(spots[i]?.x ?? 0), y: Math.round(spots[i]?.y ?? 0) }]),
    );
    const { lines, faults, hiddenWords } = drawLinks(places, links);
    const crossed = nodes.length > DENSE ? 0 : crossings(spots, ends);
    const cost = 100 * faults + 30 * hiddenWords + 6 * crossed + sizeOf(spots) / 20;
    if (!best || cost < best.cost) best = { places, lines, cost };
  }
  return { box: NETWORK_BOX, places: best?.places ?? new Map(), lines: best?.lines ?? new Map() };
}

function* arrangements({ spots: stored, ends, isFixed }: Net): Iterable<Net> {
  if (!isFixed.includes(false)) {
    yield { spots: stored, ends, isFixed };
    return;
  }
  const steps = stepsBetween({ spots: stored, ends, isFixed });
  const isFree = !isFixed.includes(true);
  const ground = stored.length > DENSE ? 2 : 1;
  const attempts = Math.max(1, Math.min(24, Math.round(400 / stored.length)));
  for (let attempt = 0; attempt < attempts; attempt++) {
    const net: Net = { spots: stored.map(({ x, y }) => ({ x, y })), ends, isFixed };
    arrange(net, steps, attempt);
    // What is too dense to be told apart gets more ground, if nothing in it has a place of its own.
    for (const growth of isFree && attempt % 4 === 3 ? [ground, 1.2, 1.2] : [ground]) {
      if (isFree) grow(net, growth);
      makeRoom(net);
      yield net;
    }
  }
}

function grow({ spots }: Net, growth: number): void {
  for (const spot of spots) [spot.x, spot.y] = [growth * spot.x, growth * spot.y];
}

function sizeOf(spots: readonly Spot[]): number {
  const span = (values: readonly number[]) => Math.max(...values) - Math.min(...values);
  return Math.max(span(spots.map(({ x }) => x)) / 1.3, span(spots.map(({ y }) => y)));
}

function crossings(spots: readonly Spot[], ends: Net["ends"]): number {
  const at = (index: number) => spots[index] as Spot;
  let count = 0;
  ends.forEach(([a, b], index) => {
    for (const [c, d] of ends.slice(index + 1)) {
      const meet = a === c || a === d || b === c || b === d;
      if (!meet && isCrossing(at(a), at(b), at(c), at(d))) count++;
    }
  });
  return count;
}

function isCrossing(a: Spot, b: Spot, c: Spot, d: Spot): boolean {
  const turn = (p: Spot, q: Spot, r: Spot) => (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x);
  return turn(a, b, c) * turn(a, b, d) < 0 && turn(c, d, a) * turn(c, d, b) < 0;
}
