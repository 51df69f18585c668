/*
 * Places separate family drawings on one canvas by filling lines from left to right, and picks the
 * arrangement that can be shown largest in the given view. A first pass measures one long line;
 * narrow styles then try shorter line limits, and each try is judged by its zoom. The winning
 * spots are shifted so that the whole lies around the origin, then the places and lines of the
 * families are merged into one drawing.
 */
import type { DrawnKin } from "./drawRows";
import { type FamilyDrawing, movedLine, type Size, type Spot } from "./familyDrawing";
import type { TreeStyle } from "./treeStyle";

const MOST_SHELVES = 12;

/** Families that nothing joins: side by side, in as many lines as make the whole largest. */
export function onShelves(families: readonly DrawnKin[], style: TreeStyle, view: Size): FamilyDrawing {
  const { isNarrow, gap, box } = style;
  const ordered = isNarrow ? families.toSorted((a, b) => b.size.height - a.size.height) : families;
  const sizes = ordered.map(({ size }) => size);
  const widths = sizes.map(({ width }) => width);
  // Starting at minus one distance cancels the one after the last family: widths 100 and 60 with
  // gap 12 give 100 + 24 + 60 = 184.
  const all = widths.reduce((sum, width) => sum + width + 2 * gap, -2 * gap);
  let best = shelve(sizes, all, 2 * gap);
  for (let shelves = 2; shelves <= (isNarrow ? MOST_SHELVES : 1); shelves++) {
    // The limit never falls below the widest family. Widths 300, 100 and 100 with gap 12 make 548;
    // half is 274, so 300 counts, and the two small ones share the second line.
    const other = shelve(sizes, Math.max(...widths, all / shelves), 2 * gap);
    // On equal zoom the earlier try stays, the one with fewer shelves asked for.
    if (zoomOf(other.size, view) > zoomOf(best.size, view)) best = other;
  }
  const { spots, size } = best;
  const moved = ordered.map((family, index) => {
    const { x, y } = spots[index] as Spot;
    return movedKin(family, Math.round(x - size.width / 2), Math.round(y - size.height / 2));
  });
  const places = new Map(moved.flatMap((family) => [...family.places]));
  return { box, places, lines: moved.flatMap(({ lines }) => lines), size };
}

/** How large something is when all of it is in sight. */
export function zoomOf({ width, height }: Size, view: Size): number {
  return Math.min(view.width / width, view.height / height);
}

function shelve(sizes: readonly Size[], limit: number, apart: number) {
  const spots: Spot[] = [];
  let [x, y, tallest, widest] = [0, 0, 0, 0];
  for (const { width, height } of sizes) {
    // A family at the start of a line is never wrapped, so no line stays empty. The extra 1
    // absorbs small rounding differences in the summed widths.
    if (x > 0 && x + width > limit + 1) [x, y, tallest] = [0, y + tallest + apart, 0];
    spots.push({ x, y });
    x += width + apart;
    tallest = Math.max(tallest, height);
    widest = Math.max(widest, x - apart);
  }
  return { spots, size: { width: widest, height: y + tallest } };
}

function movedKin({ places, lines, size }: DrawnKin, right: number, down: number): DrawnKin {
  return {
    places: new Map([...places].map(([id, { x, y }]) => [id, { x: x + right, y: y + down }])),
    lines: lines.map((line) => movedLine(line, right, down)),
    size,
  };
}
