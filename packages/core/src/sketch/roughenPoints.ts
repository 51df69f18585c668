import { type Point, SKETCH_H, SKETCH_W } from "./canvas";
import { distance, lengthOf } from "./geometry";

/**
 * Makes an outline irregular with extra points pushed to either side.
 * The given points stay where the author can grab them, and each side has its own chance,
 * so moving a point changes only the two sides beside it. Where the sheet cuts a land off there is no coast.
 */
export function roughenPoints(points: readonly Point[], closed: boolean, amount: number, seed: string): Point[] {
  const [first] = points;
  if (!first || points.length < 2 || amount <= 0) return [...points];
  const line = closed ? [...points, first] : points;
  const step = Math.max(20, lengthOf(line) / 1200);
  const rough = line.slice(1).flatMap((b, index) => {
    const a = line[index] ?? b;
    const length = distance(a, b);
    const pieces = Math.floor(length / step);
    const next = pieces > 0 ? seeded(`${seed}:${index}`) : () => 0;
    const most = isCut(a, b) ? 0 : amount * 15;
    const [dx, dy] = [b[0] - a[0], b[1] - a[1]];
    const between = Array.from({ length: pieces }, (_, piece): Point => {
      const along = (piece + 1) / (pieces + 1);
      const push = ((2 * next() - 1) * most) / length;
      return [a[0] + dx * along - dy * push, a[1] + dy * along + dx * push];
    });
    return [a, ...between];
  });
  return closed ? rough : [...rough, ...line.slice(-1)];
}

function isCut([ax, ay]: Point, [bx, by]: Point): boolean {
  return (ax === bx && (ax === 0 || ax === SKETCH_W)) || (ay === by && (ay === 0 || ay === SKETCH_H));
}

/**
 * The same numbers from 0 to 1 for the same text, so that a map is drawn alike every time.
 * Not the source of the map generators: their hash ends in another way, and stored seeds rely on both.
 */
export function seeded(seed: string): () => number {
  let hash = 1779033703 ^ seed.length;
  for (let index = 0; index < seed.length; index++) {
    hash = Math.imul(hash ^ seed.charCodeAt(index), 3432918353);
    hash = (hash << 13) | (hash >>> 19);
  }
  let state = hash ^ (hash >>> 16);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}
