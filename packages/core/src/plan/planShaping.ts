import { isSame } from "../record/isSame";
import { bounds, clampX, clampY, type Point, SKETCH_H, SKETCH_W } from "../sketch/canvas";
import { distance } from "../sketch/geometry";
import { type HandlePull, pullThing } from "../sketch/handlePull";
import { pullMapImage } from "../sketch/mapImages";
import { findFloor } from "./floors";
import { unitsPerMeter } from "./measures";
import { nearestWall } from "./nearestWall";
import { isClosedWall } from "./outlines";
import { changeFloor, changeList, type Floor, type Plan, type PlanRef } from "./plan";
import { updateItem, updateOpening, updatePlanLabel, updateStairs } from "./planChanges";

// How the author turns and sizes what stands on a floor. What can't be turned or sized gives back the very same plan.

export function transformPlanItem(plan: Plan, floorId: string, { type, id }: PlanRef, pull: HandlePull): Plan {
  const { items, labels } = findFloor(plan, floorId);
  if (type === "image") return changeList(plan, floorId, "images", (images) => pullMapImage(images, id, pull));
  const item = type === "item" ? items.find((each) => each.id === id) : undefined;
  if (item) {
    const { angle, growth } = pullThing(item, pull);
    return updateItem(plan, floorId, id, { angle, scale: item.scale * growth });
  }
  const label = type === "label" ? labels.find((each) => each.id === id) : undefined;
  if (!label) return plan;
  const { angle, growth } = pullThing(label, pull);
  return updatePlanLabel(plan, floorId, id, { angle, fontSize: label.fontSize * growth });
}

/** Turns furniture, doors and stairs by a right angle. */
export function turnQuarter(plan: Plan, floorId: string, { type, id }: PlanRef): Plan {
  const floor = findFloor(plan, floorId);
  const quarter = (things: readonly { readonly id: string; readonly angle: number }[]) => {
    const thing = things.find((each) => each.id === id);
    return thing && { angle: (thing.angle + 90) % 360 };
  };
  switch (type) {
    case "item":
      return updateItem(plan, floorId, id, quarter(floor.items) ?? {});
    case "opening":
      return updateOpening(plan, floorId, id, quarter(floor.openings) ?? {});
    case "stairs":
      return updateStairs(plan, floorId, id, quarter(floor.stairs) ?? {});
    default:
      return plan;
  }
}

export interface Extent {
  /** From left to right, in metres. */
  readonly width: number;
  /** From top to bottom. */
  readonly depth: number;
}

export function extentOf(points: readonly Point[], widthMeters: number): Extent {
  const { left, top, right, bottom } = bounds(points);
  const units = unitsPerMeter(widthMeters);
  return { width: (right - left) / units, depth: (bottom - top) / units };
}

/**
 * Gives a room or a wall the measures that the author types. Its upper left corner stays where it is.
 * A room takes the walls around it along, these take their room, and both the doors and windows in them.
 */
export function setExtent(
  plan: Plan,
  floorId: string,
  ref: PlanRef,
  wished: Partial<Extent>,
  widthMeters: number,
): Plan {
  const floor = findFloor(plan, floorId);
  const outline = outlineOf(floor, ref);
  if (!outline) return plan;
  const { left, top } = bounds(outline);
  const now = extentOf(outline, widthMeters);
  const units = unitsPerMeter(widthMeters);
  const factor = (from: number, to: number | undefined, room: number) =>
    to && to > 0 && from > 0 ? Math.min(to, room / units) / from : 1;
  const across = factor(now.width, wished.width, SKETCH_W - left);
  const down = factor(now.depth, wished.depth, SKETCH_H - top);
  if (across === 1 && down === 1) return plan;

  const place = ([x, y]: Point): Point => [left + (x - left) * across, top + (y - top) * down];
  return reshape(plan, floorId, outline, place);
}

/** Makes a straight wall as long as typed. It keeps its first end and its direction. */
export function setWallLength(plan: Plan, floorId: string, id: string, meters: number, widthMeters: number): Plan {
  const outline = outlineOf(findFloor(plan, floorId), { type: "wall", id });
  const [from, to] = outline ?? [];
  if (!outline || !from || !to || outline.length !== 2 || !(meters > 0)) return plan;
  const factor = (meters * unitsPerMeter(widthMeters)) / distance(from, to);
  return reshape(plan, floorId, outline, ([x, y]) => [
    from[0] + (x - from[0]) * factor,
    from[1] + (y - from[1]) * factor,
  ]);
}

/** The corners of a wall or a room, each once. */
function outlineOf(floor: Floor, { type, id }: PlanRef): readonly Point[] | undefined {
  if (type === "room") return floor.rooms.find((room) => room.id === id)?.points;
  const wall = type === "wall" ? floor.walls.find((each) => each.id === id) : undefined;
  return wall && cornersOf(wall.points);
}

function cornersOf(points: readonly Point[]): readonly Point[] {
  return isClosedWall(points) ? points.slice(0, -1) : points;
}

/** Moves the corners of all that has this outline, and what sits in its walls. */
function reshape(plan: Plan, floorId: string, outline: readonly Point[], place: (point: Point) => Point): Plan {
  const placed = ([x, y]: Point): Point => {
    const [toX, toY] = place([x, y]);
    return [clampX(toX), clampY(toY)];
  };
  const moved = <T extends { readonly points: readonly Point[] }>(thing: T): T =>
    isSame(cornersOf(thing.points), outline) ? { ...thing, points: thing.points.map(placed) } : thing;
  return changeFloor(plan, floorId, (floor) => ({
    ...floor,
    rooms: floor.rooms.map(moved),
    walls: floor.walls.map(moved),
    openings: floor.openings.map((opening) => {
      const wallId = nearestWall(floor, opening.x, opening.y, IN_WALL)?.wallId;
      const wall = floor.walls.find(({ id }) => id === wallId);
      if (!wall || moved(wall) === wall) return opening;
      const [x, y] = placed([opening.x, opening.y]);
      return { ...opening, x, y };
    }),
  }));
}

/** How far from the middle of a wall a door still belongs to it. */
const IN_WALL = 6;
