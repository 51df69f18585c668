import { countWhile } from "../record/countWhile";

export type Pair = readonly [inBefore: number, inAfter: number];

/** The texts that two lists hold exactly once each and in the same order; what was moved elsewhere is left out. */
export function landmarksOf(before: readonly string[], after: readonly string[]): readonly Pair[] {
  const placesAfter = placesOfSingles(after);
  const shared = [...placesOfSingles(before)].flatMap(([text, i]): Pair[] => {
    const j = placesAfter.get(text);
    return j === undefined ? [] : [[i, j]];
  });
  return longestRising(shared);
}

function placesOfSingles(texts: readonly string[]): ReadonlyMap<string, number> {
  const places = new Map<string, number>();
  const repeated = new Set<string>();
  texts.forEach((text, i) => {
    if (places.has(text)) repeated.add(text);
    places.set(text, i);
  });
  for (const text of repeated) places.delete(text);
  return places;
}

/** The most pairs that rise in the second list as they do in the first. */
function longestRising(pairs: readonly Pair[]): readonly Pair[] {
  interface Chain {
    readonly pair: Pair;
    readonly before: Chain | undefined;
  }
  const chains: Chain[] = []; // of each length, the one that ends earliest
  for (const pair of pairs) {
    const length = countWhile(chains.length, (i) => (chains[i]?.pair[1] ?? 0) < pair[1]);
    chains[length] = { pair, before: chains[length - 1] };
  }
  const rising: Pair[] = [];
  for (let chain = chains.at(-1); chain; chain = chain.before) rising.push(chain.pair);
  return rising.reverse();
}
