/*
 * Moves the ports of one channel sideways by changing their dx. First ports at the same x are
 * spread, tops and ends apart from each other; then nets with one top and one end are made
 * straight where there is room, which needs the spread places of all the others.
 */
import { type Net, type Port, xOf } from "./block";
import { addTo, mean } from "./lists";
import { LANE, type TreeStyle } from "./treeStyle";

/** Lines at one box stand beside each other, in the order in which they go away. A short way sideways is saved. */
export function partPorts(nets: readonly Net[], { box }: TreeStyle): void {
  for (const side of ["tops", "ends"] as const) partSide(nets, side);
  for (const net of nets) straighten(net, nets, box);
}

function partSide(nets: readonly Net[], side: "tops" | "ends"): void {
  const shared = new Map<number, { port: Port; towards: number }[]>();
  for (const net of nets) {
    const towards = mean([...net.tops, ...net.ends].map(xOf));
    for (const port of net[side]) if (port.block.spots.size > 0) addTo(shared, xOf(port), { port, towards });
  }
  for (const ports of shared.values()) {
    ports.sort((a, b) => a.towards - b.towards);
    for (const [index, { port }] of ports.entries()) {
      // Three ports move by -2, 0 and 2 LANE, two by -1 and 1. The side is a factor because a
      // turned block mirrors dx.
      port.dx += port.block.side * (index - (ports.length - 1) / 2) * 2 * LANE;
    }
  }
}

function straighten({ tops, ends }: Net, nets: readonly Net[], box: TreeStyle["box"]): void {
  const [top, end] = [tops[0], ends[0]];
  if (!top || !end || tops.length + ends.length > 2) return;
  const aside = xOf(top) - xOf(end);
  if (aside === 0 || Math.abs(aside) > box.width / 3) return;
  const others = nets.filter((net) => net.tops[0] !== top).flatMap((net) => [...net.tops, ...net.ends]);
  const isFree = (x: number) => others.every((port) => Math.abs(xOf(port) - x) > LANE);
  // The end moves if it is at a box that doesn't hang. Otherwise the top does, but only from the
  // underside of a box: the middle of a double line lies higher and stays.
  if (end.block.spots.size > 0 && end.block.stubs.length === 0 && isFree(xOf(top))) end.dx += end.block.side * aside;
  else if (top.dy >= box.height && isFree(xOf(end))) top.dx -= top.block.side * aside;
}
