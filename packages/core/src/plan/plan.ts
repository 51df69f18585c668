import { newId } from "../record/id";
import { changeById, withField } from "../record/itemList";
import type { MapImages } from "../sketch/mapImages";
import type { FurnitureItem, Opening, PlanLabel, Room, Stairs, Wall } from "./planItems";

/** The inside of a building from above, on the canvas of a drawn map. */
export interface Plan {
  /** At least one, in the order of their tabs. */
  readonly floors: readonly Floor[];
}

export interface Floor {
  readonly id: string;
  readonly name: string;
  readonly walls: readonly Wall[];
  readonly rooms: readonly Room[];
  readonly openings: readonly Opening[];
  readonly stairs: readonly Stairs[];
  readonly items: readonly FurnitureItem[];
  readonly images: MapImages;
  readonly labels: readonly PlanLabel[];
}

/** Names one thing of a floor. */
export interface PlanRef {
  readonly type: "wall" | "room" | "opening" | "stairs" | "item" | "image" | "label";
  readonly id: string;
}

export const DEFAULT_FLOOR_ID = "planta-1";

export const MAX_FLOORS = 12;

/** How much a floor holds; its images have a limit of their own. */
export const FLOOR_LIMITS = { walls: 400, rooms: 200, openings: 400, stairs: 60, items: 1500, labels: 200 } as const;

export function emptyPlan(): Plan {
  return { floors: [emptyFloor(DEFAULT_FLOOR_ID)] };
}

export function emptyFloor(id = newId(), name = "Planta baja"): Floor {
  return { id, name, walls: [], rooms: [], openings: [], stairs: [], items: [], images: [], labels: [] };
}

/** Changes one list of a floor. A list that comes back as it was gives back the very same plan. */
export function changeList<List extends keyof Omit<Floor, "id" | "name">>(
  plan: Plan,
  floorId: string,
  list: List,
  change: (things: Floor[List]) => Floor[List],
): Plan {
  return changeFloor(plan, floorId, (floor) => withField(floor, list, change(floor[list])));
}

export function changeFloor(plan: Plan, floorId: string, change: (floor: Floor) => Floor): Plan {
  return withField(plan, "floors", changeById(plan.floors, floorId, change));
}
