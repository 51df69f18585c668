import { mean } from "../family/lists";
import type { Net } from "./net";

/** Between things that are linked. Boxes and words are wide, so they lie further apart sideways. */
const APART = { x: 235, y: 140 };
/** The golden angle, in which the seeds of a sunflower follow each other. */
const GOLDEN_ANGLE = 2.399963;

/** Things stand the further apart the more links lie between them (stress majorisation). */
export function arrange(net: Net, steps: readonly (readonly number[])[], attempt: number): void {
  const order = mostLinkedFirst(net);
  startAsSunflower(net, order, attempt);
  const farthest = Math.max(1, ...steps.map((row) => Math.max(...row.filter(Number.isFinite))));
  const free = order.filter((index) => !net.isFixed[index]);
  for (let round = 0; round < (net.spots.length > 200 ? 40 : 120); round++) {
    for (const index of free) pull(net, index, steps[index] ?? [], (1 + farthest) / 2);
  }
}

/** How many links lie between each thing and each other; Infinity where none lead. */
export function stepsBetween({ spots, ends }: Net): readonly (readonly number[])[] {
  const near = spots.map((): number[] => []);
  for (const [a, b] of ends) {
    near[a]?.push(b);
    near[b]?.push(a);
  }
  return near.map((_, from) => stepsFrom(from, near));
}

function stepsFrom(from: number, near: readonly (readonly number[])[]): readonly number[] {
  const steps = new Array<number>(near.length).fill(Infinity);
  steps[from] = 0;
  const queue = [from];
  for (const at of queue) {
    for (const next of near[at] ?? []) {
      if (steps[next] !== Infinity) continue;
      steps[next] = (steps[at] ?? 0) + 1;
      queue.push(next);
    }
  }
  return steps;
}

function mostLinkedFirst({ spots, ends }: Net): readonly number[] {
  const links = spots.map(() => 0);
  for (const end of ends.flat()) links[end] = (links[end] ?? 0) + 1;
  return [...spots.keys()].sort((a, b) => (links[b] ?? 0) - (links[a] ?? 0) || a - b);
}

/** The start must not depend on chance: the most linked in the middle, the others round it. */
function startAsSunflower({ spots, isFixed }: Net, order: readonly number[], attempt: number): void {
  const fixed = spots.filter((_, index) => isFixed[index]);
  const [centerX, centerY] = [mean(fixed.map(({ x }) => x)), mean(fixed.map(({ y }) => y))];
  for (const [rank, index] of order.entries()) {
    const spot = spots[index];
    if (!spot || isFixed[index]) continue;
    const [radius, turn] = [0.6 * Math.sqrt(rank), rank * (GOLDEN_ANGLE + 0.37 * attempt)];
    spot.x = centerX + radius * Math.cos(turn) * APART.x;
    spot.y = centerY + radius * Math.sin(turn) * APART.y;
  }
}

/** To the place that suits its distances to all others best. */
function pull({ spots }: Net, index: number, steps: readonly number[], unlinked: number): void {
  const spot = spots[index];
  if (!spot) return;
  let [sumX, sumY, sum] = [0, 0, 0];
  for (let other = 0; other < spots.length; other++) {
    const at = spots[other];
    if (other === index || !at) continue;
    const between = steps[other] ?? Infinity;
    const isLinked = between !== Infinity;
    const wished = isLinked ? between : unlinked;
    const weight = (isLinked ? 1 : 0.1) / wished ** 2;
    const [right, down] = [(spot.x - at.x) / APART.x, (spot.y - at.y) / APART.y];
    const stretch = wished / Math.max(0.01, Math.hypot(right, down));
    sumX += weight * (at.x + right * stretch * APART.x);
    sumY += weight * (at.y + down * stretch * APART.y);
    sum += weight;
  }
  if (sum > 0) [spot.x, spot.y] = [sumX / sum, sumY / sum];
}
