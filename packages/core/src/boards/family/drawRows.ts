/*
 * Turns blocks that already have a row and an x into the places and strokes of one family. It goes
 * down row by row: the tallest block of a row sets where the channel below it begins, and the
 * lanes in that channel set where the next row begins. Strokes are pushed into the open lines that
 * the caller hands in, and the ports of the nets move on the way, so a second call with the same
 * nets would start from moved ports.
 */
import { type Block, leftOf, type Net, type Port, rightOf, xOf } from "./block";
import { type FamilyLine, movedLine, type Size, type Spot, type Stroke } from "./familyDrawing";
import { layLanes } from "./lanes";
import type { OpenLine } from "./nets";
import { partPorts } from "./partPorts";
import { LANE, RAIL, type TreeStyle } from "./treeStyle";

/** One family, from 0, 0 to the right and down. */
export interface DrawnKin {
  readonly places: ReadonlyMap<string, Spot>;
  readonly lines: readonly FamilyLine[];
  readonly size: Size;
}

/** Places and lines of blocks whose order and middles are found. Rows lie as far apart as the lines between them need. */
export function drawRows(
  rows: readonly (readonly Block[])[],
  nets: readonly Net[],
  open: readonly OpenLine[],
  style: TreeStyle,
): DrawnKin {
  const blocks = rows.flat();
  const left = Math.min(...blocks.map(leftOf));
  for (const block of blocks) block.x = Math.round(block.x - left);
  const places = new Map<string, Spot>();
  // The same objects as in `open`, so the strokes that `drawNets` pushes later show up here too.
  const lines: FamilyLine[] = [...open];
  let [top, height] = [0, 0];
  for (const [index, row] of rows.entries()) {
    for (const { spots, lines: inner, x: right, side } of row) {
      for (const [id, { x, y }] of spots) places.set(id, { x: right + side * x, y: y + top });
      lines.push(...inner.map((line) => movedLine(line, right, top, side)));
    }
    const below = nets.filter((net) => net.row === index);
    const bottom = top + Math.max(0, ...row.map((block) => block.height));
    const next = drawNets(below, open, { top, bottom }, style);
    // A net without ends joins people of this row from below, so its channel counts as height even
    // under the last row.
    height = below.some(({ ends }) => ends.length === 0) ? next : bottom;
    top = next;
  }
  return { places, lines, size: { width: Math.max(...blocks.map(rightOf)), height } };
}

/** Gives where the next row begins. */
function drawNets(
  nets: readonly Net[],
  open: readonly OpenLine[],
  { top, bottom }: { readonly top: number; readonly bottom: number },
  style: TreeStyle,
): number {
  // Ports come first, since lanes depend on where the ports are. `layLanes` may still move ends,
  // so strokes are made last.
  partPorts(nets, style);
  const lanes = layLanes(nets);
  const channel = Math.max(style.channel, (lanes + 2) * LANE);
  // Centres the lanes: three of them in a channel of 5 LANE lie 1.5, 2.5 and 3.5 LANE below the
  // row.
  const firstLane = bottom + (channel - (lanes - 1) * LANE) / 2;
  const next = bottom + channel;
  for (const net of nets) open[net.line]?.strokes.push(...strokesOf(net, top, firstLane + net.lane * LANE, next));
  return next;
}

function strokesOf({ tops, ends }: Net, top: number, level: number, next: number): readonly Stroke[] {
  const xs = [...tops, ...ends].map(xOf);
  const [from, to] = [Math.min(...xs), Math.max(...xs)];
  return [
    ...(from < to ? [[from, level, to, level] as const] : []),
    ...tops.map((port): Stroke => [xOf(port), top + port.dy, xOf(port), level]),
    ...ends.flatMap((port) => strokesDown(port, level, next)),
  ];
}

/** To the box, or along the line from which boxes hang. */
function strokesDown(port: Port, level: number, next: number): readonly Stroke[] {
  const x = xOf(port);
  const { stubs, width } = port.block;
  // Takes out the shift that the port got: with a dx of 5 - width / 2 the boxes begin at x + RAIL
  // - 5, where they were before.
  const boxes = x + RAIL - width / 2 - port.dx;
  return [[x, level, x, next + (stubs.at(-1) ?? 0)], ...stubs.map((y): Stroke => [x, next + y, boxes, next + y])];
}
