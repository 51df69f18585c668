/*
 * Counts line crossings between rows by reducing each net to straight ways and comparing the nets
 * of the same row pairwise.
 */
import { type Net, xOf } from "./block";
import { mean } from "./lists";

type Way = readonly [top: number, end: number];

/** How often these lines would cross, each drawn straight from row to row. */
export function crossings(nets: readonly Net[]): number {
  const drawn = nets.map((net) => ({ row: net.row, ways: waysOf(net) }));
  let count = 0;
  drawn.forEach((a, index) => {
    for (const b of drawn.slice(index + 1)) if (a.row === b.row) count += crossingsOf(a.ways, b.ways);
  });
  return count;
}

function waysOf({ tops, ends }: Net): readonly Way[] {
  // A net without ends aims at the middle of its own tops.
  const [from, to] = [mean(tops.map(xOf)), mean((ends.length > 0 ? ends : tops).map(xOf))];
  const together = tops.length > 1 ? tops.map((top): Way => [xOf(top), to]) : [];
  return [...ends.map((end): Way => [from, xOf(end)]), ...together];
}

function crossingsOf(ways: readonly Way[], others: readonly Way[]): number {
  let count = 0;
  for (const [top, end] of ways) {
    // Two ways cross when their order flips: 0 to 10 and 5 to 3 give -5 * 7, below zero. A shared
    // end gives zero and doesn't count.
    for (const [otherTop, otherEnd] of others) if ((top - otherTop) * (end - otherEnd) < 0) count++;
  }
  return count;
}
