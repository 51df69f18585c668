/*
 * Changes, removes and counts what is already on a floor. An update lays the patch over the stored
 * thing and sends the result through its fix function, so a value that doesn't fit is corrected as
 * it would be on reading. Removing and counting share one table that leads from the type of a
 * thing to its list.
 */
import { changeById, removeById } from "../record/itemList";
import { given } from "../record/storedValues";
import { type MapImagePatch, updateMapImage } from "../sketch/mapImages";
import { changeFloor, changeList, type Plan, type PlanRef } from "./plan";
import {
  type FurnitureItem,
  fixItem,
  fixOpening,
  fixPlanLabel,
  fixRoom,
  fixStairs,
  fixWall,
  type Opening,
  type PlanLabel,
  type Room,
  type Stairs,
  type Wall,
} from "./planItems";

// How the things of a floor look. No patch moves a thing or touches its points,
// and an unknown id gives back the very same plan.

type Patch<T> = Partial<Omit<T, "id" | "points" | "x" | "y">>;
/** A link set to null or "" is removed. */
type LinkedPatch<T> = Omit<Patch<T>, "nodeId"> & { readonly nodeId?: string | null };

export function updateWall(plan: Plan, floorId: string, id: string, patch: Patch<Wall>): Plan {
  // The points come from the stored wall and not from the merged object, so points that slip into
  // a patch have no effect.
  const update = (wall: Wall) => fixWall({ ...wall, ...given(patch) }, id, wall.points);
  return changeList(plan, floorId, "walls", (walls) => changeById(walls, id, update));
}

export function updateRoom(plan: Plan, floorId: string, id: string, patch: LinkedPatch<Room>): Plan {
  // A nodeId of null covers the stored one, and fixRoom then leaves the field out altogether.
  const update = (room: Room) => fixRoom({ ...room, ...given(patch) }, id, room.points);
  return changeList(plan, floorId, "rooms", (rooms) => changeById(rooms, id, update));
}

export function updateOpening(plan: Plan, floorId: string, id: string, patch: LinkedPatch<Opening>): Plan {
  // A patch with x 500 and flip true only flips the door, as x and y are passed from the stored
  // one.
  const update = (opening: Opening) => fixOpening({ ...opening, ...given(patch) }, id, opening.x, opening.y);
  return changeList(plan, floorId, "openings", (openings) => changeById(openings, id, update));
}

export function updateStairs(plan: Plan, floorId: string, id: string, patch: Patch<Stairs>): Plan {
  const update = (stairs: Stairs) => fixStairs({ ...stairs, ...given(patch) }, id, stairs.x, stairs.y);
  return changeList(plan, floorId, "stairs", (all) => changeById(all, id, update));
}

export function updateItem(plan: Plan, floorId: string, id: string, patch: LinkedPatch<FurnitureItem>): Plan {
  // An unknown kind becomes "chair" here, while addItem refuses it.
  const update = (item: FurnitureItem) => fixItem({ ...item, ...given(patch) }, id, item.x, item.y);
  return changeList(plan, floorId, "items", (items) => changeById(items, id, update));
}

export function updatePlanImage(plan: Plan, floorId: string, id: string, patch: MapImagePatch): Plan {
  return changeList(plan, floorId, "images", (images) => updateMapImage(images, id, patch));
}

export function updatePlanLabel(plan: Plan, floorId: string, id: string, patch: Patch<PlanLabel>): Plan {
  const update = (label: PlanLabel) => fixPlanLabel({ ...label, ...given(patch) }, id, label.x, label.y);
  return changeList(plan, floorId, "labels", (labels) => changeById(labels, id, update));
}

export function removePlanItem(plan: Plan, floorId: string, { type, id }: PlanRef): Plan {
  const list = LISTS[type];
  return changeFloor(plan, floorId, (floor) => {
    // Widened to what the seven lists have in common, an id, so that one removeById serves them
    // all.
    const things: readonly { readonly id: string }[] = floor[list];
    const rest = removeById(things, id);
    // An unchanged list has to give back the floor itself. A fresh copy would make the plan look
    // changed.
    return rest === things ? floor : { ...floor, [list]: rest };
  });
}

/**
 * The keys are the types of PlanRef. planCount goes through the values, so a list that isn't named
 * here isn't counted.
 */
const LISTS = {
  wall: "walls",
  room: "rooms",
  opening: "openings",
  stairs: "stairs",
  item: "items",
  image: "images",
  label: "labels",
} as const;

/** Everything on all floors. */
export function planCount(plan: Plan): number {
  return plan.floors.reduce(
    (sum, floor) => sum + Object.values(LISTS).reduce((things, list) => things + floor[list].length, 0),
    0,
  );
}
