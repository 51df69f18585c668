/*
 * Builds a thing from partial input and adds it to its list on one floor. The fix functions, which
 * also read stored plans, fill in what the input leaves out, so a new thing follows the same rules
 * as a stored one. changeList then puts it into the plan, and append gets the limit of the list.
 */
import { isFurnitureKind } from "../furniture/furniture";
import { newId } from "../record/id";
import { append } from "../record/itemList";
import { cleanPoints } from "../sketch/canvas";
import { addMapImage, type NewMapImage } from "../sketch/mapImages";
import { changeList, FLOOR_LIMITS, type Plan } from "./plan";
import {
  type FurnitureItem,
  fixItem,
  fixOpening,
  fixPlanLabel,
  fixRoom,
  fixStairs,
  fixWall,
  MAX_PLAN_POINTS,
  type Opening,
  type PlanLabel,
  type Room,
  type Stairs,
  type Wall,
} from "./planItems";

// New things of a floor. When a list is full or points are missing, the very same plan comes back.

/** A new thing: what it needs, and whatever else is known of it. */
type New<T, Needed extends keyof T> = Pick<T, Needed> & Partial<Omit<T, "id">>;

export function addWall(plan: Plan, floorId: string, input: New<Wall, "points">, id = newId()): Plan {
  // Counted after cleaning, because the cleaned points are the ones that are kept.
  const points = cleanPoints(input.points, MAX_PLAN_POINTS);
  if (points.length < 2) return plan;
  const wall = fixWall(input, id, points);
  return changeList(plan, floorId, "walls", (walls) => append(walls, wall, FLOOR_LIMITS.walls));
}

export function addRoom(plan: Plan, floorId: string, input: New<Room, "points">, id = newId()): Plan {
  const points = cleanPoints(input.points, MAX_PLAN_POINTS);
  // Three corners are the least that enclose any ground, and normalizeFloor asks for the same
  // number.
  if (points.length < 3) return plan;
  const room = fixRoom(input, id, points);
  return changeList(plan, floorId, "rooms", (rooms) => append(rooms, room, FLOOR_LIMITS.rooms));
}

export function addOpening(plan: Plan, floorId: string, input: New<Opening, "kind" | "x" | "y">, id = newId()): Plan {
  const opening = fixOpening(input, id, input.x, input.y);
  return changeList(plan, floorId, "openings", (openings) => append(openings, opening, FLOOR_LIMITS.openings));
}

export function addStairs(plan: Plan, floorId: string, input: New<Stairs, "x" | "y">, id = newId()): Plan {
  // With only a position given, stairs are 40 by 80 with 10 steps.
  const stairs = fixStairs(input, id, input.x, input.y);
  return changeList(plan, floorId, "stairs", (others) => append(others, stairs, FLOOR_LIMITS.stairs));
}

export function addItem(
  plan: Plan,
  floorId: string,
  input: New<FurnitureItem, "kind" | "x" | "y">,
  id = newId(),
): Plan {
  // Has to come before fixItem, which would turn an unknown kind into a chair.
  if (!isFurnitureKind(input.kind)) return plan;
  const item = fixItem(input, id, input.x, input.y);
  return changeList(plan, floorId, "items", (items) => append(items, item, FLOOR_LIMITS.items));
}

export function addPlanImage(plan: Plan, floorId: string, input: NewMapImage, id = newId()): Plan {
  // Images have no entry in FLOOR_LIMITS, so addMapImage does the adding by itself.
  return changeList(plan, floorId, "images", (images) => addMapImage(images, input, id));
}

export function addPlanLabel(
  plan: Plan,
  floorId: string,
  input: New<PlanLabel, "x" | "y" | "text">,
  id = newId(),
): Plan {
  // Without a size of its own, the text gets 28.
  const label = fixPlanLabel(input, id, input.x, input.y);
  return changeList(plan, floorId, "labels", (labels) => append(labels, label, FLOOR_LIMITS.labels));
}
