import { changeById, withField } from "../record/itemList";
import type { Point } from "../sketch/canvas";
import { moveMapImage } from "../sketch/mapImages";
import { clampShift, dropPoint, insertAfter, replacePoint, shift, slide } from "../sketch/pointMoves";
import { closedWall, isClosedWall } from "./outlines";
import { changeList, type Plan, type PlanRef } from "./plan";
import { MAX_PLAN_POINTS } from "./planItems";

// Where the things of a floor lie. A move that can't be made gives back the very same plan.

type Points = readonly Point[];

export function movePlanItem(plan: Plan, floorId: string, ref: PlanRef, dx: number, dy: number): Plan {
  const { type, id } = ref;
  const moved = <T extends { readonly x: number; readonly y: number }>(thing: T) => slide(thing, dx, dy);
  switch (type) {
    case "wall":
    case "room":
      return withPoints(plan, floorId, ref, (points) => shift(points, clampShift(points, dx, dy)));
    case "opening":
      return changeList(plan, floorId, "openings", (openings) => changeById(openings, id, moved));
    case "stairs":
      return changeList(plan, floorId, "stairs", (stairs) => changeById(stairs, id, moved));
    case "item":
      return changeList(plan, floorId, "items", (items) => changeById(items, id, moved));
    case "label":
      return changeList(plan, floorId, "labels", (labels) => changeById(labels, id, moved));
    case "image":
      return changeList(plan, floorId, "images", (images) => moveMapImage(images, id, dx, dy));
  }
}

/** The two ends of a closed wall move together, so it stays closed. */
export function movePlanPoint(plan: Plan, floorId: string, ref: PlanRef, index: number, x: number, y: number): Plan {
  return withPoints(plan, floorId, ref, (points) => {
    const last = points.length - 1;
    if (ref.type !== "wall" || !isClosedWall(points) || (index !== 0 && index !== last)) {
      return replacePoint(points, index, x, y);
    }
    return replacePoint(replacePoint(points, 0, x, y), last, x, y);
  });
}

export function insertPlanPoint(
  plan: Plan,
  floorId: string,
  ref: PlanRef,
  afterIndex: number,
  x: number,
  y: number,
): Plan {
  return withPoints(plan, floorId, ref, (points) => insertAfter(points, afterIndex, x, y, MAX_PLAN_POINTS));
}

export function removePlanPoint(plan: Plan, floorId: string, ref: PlanRef, index: number): Plan {
  return withPoints(plan, floorId, ref, (points, least) => {
    if (ref.type !== "wall" || !isClosedWall(points)) return dropPoint(points, index, least);
    const corners = points.slice(0, -1);
    const rest = dropPoint(corners, index === corners.length ? 0 : index, 3);
    return rest === corners ? points : closedWall(rest);
  });
}

/** Changes the points of a wall or room; a wall keeps at least 2 of them and a room 3. */
function withPoints(
  plan: Plan,
  floorId: string,
  { type, id }: PlanRef,
  change: (points: Points, least: number) => Points,
): Plan {
  const changed =
    (least: number) =>
    <T extends { readonly points: Points }>(thing: T): T =>
      withField(thing, "points", change(thing.points, least));
  if (type === "wall") return changeList(plan, floorId, "walls", (walls) => changeById(walls, id, changed(2)));
  if (type === "room") return changeList(plan, floorId, "rooms", (rooms) => changeById(rooms, id, changed(3)));
  return plan;
}
