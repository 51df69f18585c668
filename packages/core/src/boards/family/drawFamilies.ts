import type { GraphData, GraphLink } from "../graph";
import type { Block } from "./block";
import { branchesIn } from "./branches";
import { closeUp } from "./closeUp";
import { type DrawnKin, drawRows } from "./drawRows";
import type { FamilyDrawing, Size } from "./familyDrawing";
import { generationsOf } from "./generationsOf";
import { hangingBlocks } from "./hangingBlocks";
import { groupsOf, kinOf } from "./kin";
import { netsBetween } from "./nets";
import { orderRows } from "./orderRows";
import { partnerBlocks } from "./partnerBlocks";
import { onShelves, zoomOf } from "./shelves";
import { spreadRows } from "./spreadRows";
import { NARROW, ROOMY, type TreeStyle } from "./treeStyle";

/** The zoom from which names of the usual size can be read with ease. */
const READABLE = 0.75;
/** A tree with other columns has to be this much larger, or it changes at every other addition. */
const WORTHWHILE = 1.03;

/**
 * Draws a family tree by families: one line from each couple to its children, and no line through a box. A small tree stands
 * on plain rows. When that would be too small to read in the view, boxes get narrow, who married in stands below the
 * partner, and brothers and sisters without a family of their own hang below each other: as many as make the names largest.
 */
export function drawFamilies({ nodes, links }: GraphData, view: Size): FamilyDrawing {
  const rows = closeUp(links, generationsOf({ nodes, links }));
  const people = nodes.map(({ id }) => id);
  const groups = groupsOf(people, links);
  const draw = (style: TreeStyle) =>
    onShelves(
      groups.map((group) => drawKin(group, links, (id) => rows.get(id) ?? 0, style)),
      style,
      view,
    );
  let best = draw(ROOMY);
  for (const tallest of [2, 3, 4, 6, 8]) {
    if (zoomOf(best.size, view) >= READABLE) break;
    const drawing = draw({ ...NARROW, tallest });
    if (zoomOf(drawing.size, view) > WORTHWHILE * zoomOf(best.size, view)) best = drawing;
  }
  return best;
}

function drawKin(
  people: readonly string[],
  links: readonly GraphLink[],
  rowOf: (id: string) => number,
  style: TreeStyle,
): DrawnKin {
  const kin = kinOf(people, links, rowOf);
  const branches = branchesIn(kin);
  const hanging = hangingBlocks(kin, branches, style);
  const isHanging = (id: string) => hanging.some(({ spots }) => spots.has(id));
  const blocks = [...hanging, ...partnerBlocks(kin, branches, isHanging, style)];
  const blockAt = new Map(blocks.flatMap((block) => [...block.spots.keys()].map((id) => [id, block])));
  const { nets, lines, passing } = netsBetween(kin, (id) => blockAt.get(id) as Block, style);
  const rows = orderRows([...blocks, ...passing], nets, style);
  spreadRows(rows, nets, style);
  return drawRows(rows, nets, lines, style);
}
