/*
 * Draws one floor of a plan as SVG markup. The picture is framed by the points of the floor's
 * walls and rooms, and then each room, item, wall, staircase and opening becomes an element in
 * plan coordinates. Furniture, stairs and openings are drawn around the origin and then moved and
 * turned into place, while rooms and walls use their points directly.
 */
import { itemColor, itemSize } from "../plan/measures";
import { isClosedWall } from "../plan/outlines";
import type { Plan } from "../plan/plan";
import type { FloorMaterial, FurnitureItem, Opening, Stairs, Wall } from "../plan/planItems";
import { bounds, round } from "../sketch/canvas";
import { samplePath } from "../sketch/pathText";
import { drawing, outlineD, tag } from "./thumbMarkup";

const FLOOR: Readonly<Record<FloorMaterial, string>> = {
  plain: "#e4ddc8",
  wood: "#cfa97a",
  tile: "#cdd5d6",
  stone: "#b7b2a6",
  carpet: "#b48585",
  grass: "#a5c483",
};
/** What lies around the house, also beside the picture. */
export const THUMB_GROUND = "#efe9d6";
const INK = "#4a4338";
const WALL = "#3b362d";
const MARGIN = 40;

/** One floor as a small picture, cropped to its walls and rooms. Without any there is nothing to show. */
export function planThumbSvg(plan: Plan, widthMeters: number, index = 0): string {
  // An index without a floor falls back to the first floor.
  const floor = plan.floors[index] ?? plan.floors[0];
  // Furniture, stairs and openings don't widen the frame, so whatever reaches beyond the margin is
  // cut off.
  const corners = floor ? [...floor.walls, ...floor.rooms].flatMap(({ points }) => points) : [];
  if (!floor || corners.length === 0) return "";
  const { left, top, right, bottom } = bounds(corners);
  const [x, y, width, height] = [left - MARGIN, top - MARGIN, right - left + 2 * MARGIN, bottom - top + 2 * MARGIN];
  // The order matters: walls cover the edges of furniture that touches them, and openings come
  // last because they have to paint over the wall.
  return drawing([x, y, width, height].map((value) => round(value)).join(" "), [
    tag("rect", { x, y, width, height, fill: THUMB_GROUND }),
    ...floor.rooms.map(({ points, smooth, color, material }) =>
      tag("path", { d: outlineD(samplePath(points, true, smooth, 4), true), fill: color || FLOOR[material] }),
    ),
    ...floor.items.map((item) => furniture(item, widthMeters)),
    ...floor.walls.map(masonry),
    ...floor.stairs.map(flight),
    ...floor.openings.map(gap),
  ]);
}

interface Turned {
  readonly x: number;
  readonly y: number;
  readonly angle: number;
}

function placeOf({ x, y, angle }: Turned): string {
  // SVG applies the rightmost transform first, so a thing turns around its own middle before it
  // moves. This works only for shapes drawn around the origin.
  return `translate(${round(x)} ${round(y)}) rotate(${round(angle)})`;
}

/** A box around the origin. */
function middleBox(width: number, height: number) {
  return { x: -width / 2, y: -height / 2, width, height };
}

function across(width: number, y: number): string {
  return `M${round(-width / 2)} ${round(y)}H${round(width / 2)}`;
}

function furniture(item: FurnitureItem, widthMeters: number): string {
  const [width, length] = itemSize(item, widthMeters);
  return tag("rect", {
    ...middleBox(width, length),
    rx: Math.min(width, length) * 0.18,
    fill: itemColor(item),
    stroke: INK,
    "stroke-width": 2,
    transform: placeOf(item),
  });
}

/** A wall that goes all the way round has no notch where it began. */
function masonry({ points, smooth, thickness }: Wall): string {
  const isRound = isClosedWall(points);
  // A closed wall ends on the point it began with. That repeat is dropped because the path is
  // closed instead, which gives the starting corner a proper join like the others.
  const line = samplePath(isRound ? points.slice(0, -1) : points, isRound, smooth, 4);
  return tag("path", {
    d: outlineD(line, isRound),
    fill: "none",
    stroke: WALL,
    "stroke-width": Math.max(3, thickness),
    "stroke-linejoin": "miter",
  });
}

function flight(stairs: Stairs): string {
  const { width, length, steps } = stairs;
  // At least 2 steps, so there is always one dividing line.
  const count = Math.max(2, steps);
  const edges = Array.from({ length: count - 1 }, (_, index) => {
    // Only the edges between steps are drawn, as the body's outline forms both ends. With length
    // 60 and 12 steps they run from -25 to 25, 5 apart.
    const y = -length / 2 + (length * (index + 1)) / count;
    return tag("path", { d: across(width, y), stroke: INK, "stroke-width": 2 });
  });
  const body = tag("rect", { ...middleBox(width, length), fill: "#d8d0bc", stroke: INK, "stroke-width": 3 });
  return tag("g", { transform: placeOf(stairs) }, [body, ...edges]);
}

/** A door is a gap in the wall with a line along its middle. */
function gap(opening: Opening): string {
  const { kind, width } = opening;
  // The box is 18 units deep whatever the wall's thickness, since an opening doesn't know its
  // wall.
  const box = middleBox(width, 18);
  if (kind === "window") {
    const pane = tag("rect", { ...box, fill: "#bcdcec", stroke: WALL, "stroke-width": 3 });
    return tag("g", { transform: placeOf(opening) }, [pane]);
  }
  // The gap isn't cut out of the wall but painted over it in the ground colour, so it blends in
  // only as long as the backdrop uses the same one.
  return tag("g", { transform: placeOf(opening) }, [
    tag("rect", { ...box, fill: THUMB_GROUND }),
    tag("path", { d: across(width, 0), stroke: "#7a5a3a", "stroke-width": 3 }),
  ]);
}
