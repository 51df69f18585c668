import type { Spot } from "../family/familyDrawing";
import type { GraphLink } from "../graph";
import { areaAround, boxAt, isIn } from "./area";
import { Cells } from "./cells";
import { curveBetween, pointsAlong } from "./curve";
import { AIR, type NetworkLine } from "./networkDrawing";
import { placeWords } from "./placeWords";

export interface DrawnLinks {
  readonly lines: ReadonlyMap<string, NetworkLine>;
  /** How many run through a box or along another line all the same. */
  readonly faults: number;
  /** How many words found no free place. */
  readonly hiddenWords: number;
}

type Places = ReadonlyMap<string, Spot>;

/** How far the middle of a line may lie aside, in the order in which it is tried. */
const BENDS = [0, 24, -24, 48, -48, 80, -80, 120, -120, 170, -170, 230, -230];
const BOX_COST = 100;
const COMPANION_COST = 60;

/** A line that can be told from the others for each link, wherever the boxes stand. */
export function drawLinks(places: Places, links: readonly GraphLink[]): DrawnLinks {
  const boxes = new Cells<string>(100);
  for (const [id, place] of places) boxes.add(wideBoxAt(place), id);
  const traces = new Cells<string>(12);
  const lines = new Map<string, NetworkLine>();
  let faults = 0;
  for (const { link, from, to } of shortestFirst(places, links)) {
    const inWay = (trace: readonly Spot[]) =>
      BOX_COST * boxesOn(trace, link, places, boxes) + COMPANION_COST * companionsOf(trace, traces);
    const { line, fault } = clearest(from, to, inWay);
    lines.set(link.id, line);
    for (const point of pointsAlong(line)) traces.add(areaAround(point, 4), link.id);
    if (fault > 0) faults++;
  }
  return { ...placeWords(lines, links, places, { boxes, traces }), faults };
}

function shortestFirst(places: Places, links: readonly GraphLink[]) {
  const found = links.flatMap((link) => {
    const [from, to] = [places.get(link.from), places.get(link.to)];
    return from && to ? [{ link, from, to, length: Math.hypot(from.x - to.x, from.y - to.y) }] : [];
  });
  return found.sort((a, b) => a.length - b.length);
}

function clearest(from: Spot, to: Spot, faultOf: (trace: readonly Spot[]) => number) {
  let best = { line: curveBetween(from, to), fault: Infinity, cost: Infinity };
  for (const aside of BENDS) {
    const line = curveBetween(from, to, aside);
    const fault = faultOf(pointsAlong(line));
    const cost = fault + Math.abs(aside) / 20;
    if (cost < best.cost) best = { line, fault, cost };
    if (fault === 0) break;
  }
  return best;
}

function boxesOn(trace: readonly Spot[], { from, to }: GraphLink, places: Places, boxes: Cells<string>): number {
  const hit = new Set<string>();
  for (const point of trace) {
    for (const id of boxes.at(point)) {
      if (id !== from && id !== to && isIn(point, wideBoxAt(places.get(id) as Spot))) hit.add(id);
    }
  }
  return hit.size;
}

/** Lines that are too near to be told apart for more than some steps. */
function companionsOf(trace: readonly Spot[], traces: Cells<string>): number {
  const steps = new Map<string, number>();
  for (const point of trace) for (const id of traces.at(point)) steps.set(id, (steps.get(id) ?? 0) + 1);
  return [...steps.values()].filter((count) => count > 4).length;
}

function wideBoxAt(place: Spot) {
  return boxAt(place, AIR.x / 4, AIR.y / 3);
}
