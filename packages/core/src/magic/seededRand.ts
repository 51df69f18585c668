/** Repeatable chance: the same seed text gives the same numbers, in the same order, on every computer. */
export interface Rng {
  /** From 0 up to, but not including, 1. */
  next(): number;
  range(from: number, to: number): number;
  /** A whole number; both ends can come out. */
  int(from: number, to: number): number;
  chance(probability: number): boolean;
  pick<T>(list: readonly T[]): T;
  weighted<T>(pairs: readonly Weighted<T>[]): T;
  /** A new list; the given one keeps its order. */
  shuffle<T>(list: readonly T[]): T[];
}

export type Weighted<T> = readonly [value: T, weight: number];

/** Every decision but a shuffle takes one number, so that a change in one place doesn't shift all that follows. */
export function seededRand(seed: string): Rng {
  let state = hash(seed);
  const next = () => {
    state = (state + 0x9e3779b9) | 0;
    return mixed(state) / 2 ** 32;
  };
  const range = (from: number, to: number) => from + (to - from) * next();
  const int = (from: number, to: number) => from + Math.floor((to - from + 1) * next());
  return {
    next,
    range,
    int,
    chance: (probability) => next() < probability,
    pick: (list) => itemAt(list, int(0, list.length - 1)),
    weighted: (pairs) => {
      let left = range(
        0,
        pairs.reduce((sum, [, weight]) => sum + weight, 0),
      );
      const chosen = pairs.findIndex(([, weight]) => {
        left -= weight;
        return left < 0;
      });
      return itemAt(pairs, chosen < 0 ? pairs.length - 1 : chosen)[0];
    },
    shuffle: (list) => {
      const rest = [...list];
      return list.map(() => itemAt(rest.splice(int(0, rest.length - 1), 1), 0));
    },
  };
}

export function hash(text: string): number {
  let word = 0x6a09e667 ^ text.length;
  for (let index = 0; index < text.length; index++) {
    word = Math.imul(word ^ text.charCodeAt(index), 0xcc9e2d51);
    word = (word << 13) | (word >>> 19);
  }
  return mixed(word);
}

/** Spreads every bit of a word over all of it. */
function mixed(word: number): number {
  let bits = Math.imul(word ^ (word >>> 16), 0x85ebca6b);
  bits = Math.imul(bits ^ (bits >>> 13), 0xc2b2ae35);
  return (bits ^ (bits >>> 16)) >>> 0;
}

function itemAt<T>(list: readonly T[], index: number): T {
  if (index < 0 || index >= list.length) throw new RangeError("There is nothing to choose from.");
  return list[index] as T;
}
