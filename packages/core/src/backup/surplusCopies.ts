/**
 * The copies that go when only `keep` may stay; given newest first. The newest stand close together and the others ever further
 * apart, hours, days and weeks: the one goes that leaves the smallest gap for its age.
 */
export function surplusCopies<T>(copies: readonly T[], keep: number, timeOf: (copy: T) => number): readonly T[] {
  const ages = agesOf(copies.map(timeOf));
  const kept = [...copies.keys()];
  while (kept.length > Math.max(keep, 1)) {
    const ageAt = (place: number) => ages[kept[place] ?? 0] ?? 0;
    const gaps = kept.map((_, place) => {
      if (place === 0) return Number.POSITIVE_INFINITY;
      const older = place + 1 < kept.length ? ageAt(place + 1) : ageAt(place) * REACH;
      return (older - ageAt(place - 1)) / ageAt(place);
    });
    kept.splice(gaps.lastIndexOf(Math.min(...gaps)), 1);
  }
  return copies.filter((_, index) => !kept.includes(index));
}

/** Measured from the newest copy. Where the clock was set back in between, the order counts. */
function agesOf(times: readonly number[]): readonly number[] {
  let age = 0;
  return times.map((time, i) => {
    if (i > 0) age += Math.max((times[i - 1] ?? 0) - time || 0, SHORTEST_GAP_MS);
    return age;
  });
}

const SHORTEST_GAP_MS = 60_000;
/** How much further than the oldest copy a still older one would reach: so that of two copies the second is not from years ago. */
const REACH = 3;
