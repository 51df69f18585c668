/** For tests that tell stories by chance: with the same seed the dice fall the same way again. */
export function dice(seed: number): (sides: number) => number {
  let state = seed * 7919;
  return (sides) => {
    state = (state * 48271) % 2147483647;
    return state % sides;
  };
}
