import type { Spot } from "../family/familyDrawing";
import { NETWORK_BOX, type NetworkLine } from "./networkDrawing";

/** From box to box; its middle lies this far aside. */
export function curveBetween(a: Spot, b: Spot, aside = 0): NetworkLine {
  const [right, down] = [b.x - a.x, b.y - a.y];
  const length = Math.hypot(right, down) || 1;
  // The curve comes half as far as its bend.
  const bend = {
    x: (a.x + b.x) / 2 - (2 * aside * down) / length,
    y: (a.y + b.y) / 2 + (2 * aside * right) / length,
  };
  const [from, to] = [edgeTowards(a, bend), edgeTowards(b, bend)];
  const straight = { x: (from.x + to.x) / 2, y: (from.y + to.y) / 2 };
  const ends = { from, to, bend: aside === 0 ? straight : bend };
  return { ...ends, word: pointOn(ends, 0.5) };
}

/** Things may lie anywhere, but what is this long crosses so much that a finer look tells nothing. */
const MOST_STEPS = 1000;

/** Ten units apart. */
export function pointsAlong(line: NetworkLine): readonly Spot[] {
  const { from, bend, to } = line;
  const length = Math.hypot(bend.x - from.x, bend.y - from.y) + Math.hypot(to.x - bend.x, to.y - bend.y);
  const count = Math.min(MOST_STEPS, Math.max(4, Math.ceil(length / 10)));
  return Array.from({ length: count + 1 }, (_, i) => pointOn(line, i / count));
}

function pointOn({ from, bend, to }: Omit<NetworkLine, "word">, part: number): Spot {
  const [a, b, c] = [(1 - part) ** 2, 2 * part * (1 - part), part ** 2];
  return { x: a * from.x + b * bend.x + c * to.x, y: a * from.y + b * bend.y + c * to.y };
}

function edgeTowards(place: Spot, target: Spot): Spot {
  const [right, down] = [target.x - place.x, target.y - place.y];
  const part = Math.min(NETWORK_BOX.width / 2 / Math.abs(right), NETWORK_BOX.height / 2 / Math.abs(down), 1);
  return { x: place.x + right * part, y: place.y + down * part };
}
