import { type Net, xOf } from "./block";
import { LANE } from "./treeStyle";

/** A level stroke between two rows, and what meets it from above and from below. */
interface Span {
  readonly net: Net;
  readonly from: number;
  readonly to: number;
  readonly tops: readonly number[];
  readonly ends: readonly number[];
}

/** Level strokes that would meet get lanes of their own; gives how many there are. */
export function layLanes(nets: readonly Net[]): number {
  const spans = nets.map(spanOf).filter(({ from, to }) => from < to);
  spans.sort((a, b) => a.from - b.from);
  untangle(spans);
  for (const [index, span] of spans.entries()) {
    const above = spans.slice(0, index).filter((other) => meet(span, other));
    span.net.lane = Math.max(0, ...above.map(({ net }) => net.lane + 1));
  }
  partUprights(spans);
  return Math.max(1, ...spans.map(({ net }) => net.lane + 1));
}

function spanOf(net: Net): Span {
  const [tops, ends] = [net.tops.map(xOf), net.ends.map(xOf)];
  return { net, tops, ends, from: Math.min(...tops, ...ends), to: Math.max(...tops, ...ends) };
}

function meet(a: Span, b: Span): boolean {
  return a.from < b.to + LANE && b.from < a.to + LANE;
}

function untangle(spans: Span[]): void {
  for (let pass = 0, isBetter = true; isBetter && pass < spans.length; pass++) {
    isBetter = false;
    for (let i = 0; i + 1 < spans.length; i++) {
      const [a, b] = [spans[i] as Span, spans[i + 1] as Span];
      if (!meet(a, b) || crossingsAbove(b, a) >= crossingsAbove(a, b)) continue;
      [spans[i], spans[i + 1]] = [b, a];
      isBetter = true;
    }
  }
}

/** When `a` lies above `b`. Upright strokes on each other are worse than any crossing. */
function crossingsAbove(a: Span, b: Span): number {
  const within = (xs: readonly number[], { from, to }: Span) => xs.filter((x) => x > from && x < to).length;
  const isHidden = a.ends.some((end) => b.tops.some((top) => isSame(end, top)));
  return within(b.tops, a) + within(a.ends, b) + (isHidden ? 100 : 0);
}

function partUprights(spans: readonly Span[]): void {
  for (const [index, a] of spans.entries()) {
    for (const b of spans.slice(index + 1)) {
      if (!meet(a, b)) continue;
      for (const end of a.net.ends) {
        if (b.tops.some((top) => isSame(xOf(end), top))) end.dx += end.block.side * 0.6 * LANE;
      }
    }
  }
}

function isSame(x: number, otherX: number): boolean {
  return Math.abs(x - otherX) < 4;
}
