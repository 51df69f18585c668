import { isFurnitureKind } from "../furniture/furniture";
import { readItems } from "../record/readItems";
import { clean, fieldsOf, isRec, listOf } from "../record/storedValues";
import { normalizeMapImages } from "../sketch/mapImages";
import { outlined, placed } from "../sketch/placedItems";
import { emptyPlan, FLOOR_LIMITS, type Floor, MAX_FLOORS, type Plan } from "./plan";
import {
  type FurnitureItem,
  fixItem,
  fixOpening,
  fixPlanLabel,
  fixRoom,
  fixStairs,
  fixWall,
  MAX_PLAN_POINTS,
} from "./planItems";

/** Reads whatever was stored: what is broken, repeated or too much is left out, and the rest stays. */
export function normalizePlan(raw: unknown): Plan {
  const seen = new Set<string>();
  const floors: Floor[] = [];
  for (const entry of listOf(fieldsOf(raw).floors)) {
    if (floors.length === MAX_FLOORS) break;
    const floor = normalizeFloor(entry, seen, floors.length);
    if (floor) floors.push(floor);
  }
  return floors.length > 0 ? { floors } : emptyPlan();
}

/** The seen ids are those of the whole plan; the index counts the floors before this one. */
export function normalizeFloor(raw: unknown, seen: Set<string>, index: number): Floor | null {
  if (!isRec(raw) || typeof raw.id !== "string" || raw.id === "" || seen.has(raw.id)) return null;
  seen.add(raw.id);
  return {
    id: raw.id,
    name: clean(raw.name, 60) || `Planta ${index + 1}`,
    walls: readItems(raw.walls, FLOOR_LIMITS.walls, seen, outlined(fixWall, 2, MAX_PLAN_POINTS)),
    rooms: readItems(raw.rooms, FLOOR_LIMITS.rooms, seen, outlined(fixRoom, 3, MAX_PLAN_POINTS)),
    openings: readItems(raw.openings, FLOOR_LIMITS.openings, seen, placed(fixOpening)),
    stairs: readItems(raw.stairs, FLOOR_LIMITS.stairs, seen, placed(fixStairs)),
    items: readItems(raw.items, FLOOR_LIMITS.items, seen, placed(readFurniture)),
    images: normalizeMapImages(raw.images),
    labels: readItems(raw.labels, FLOOR_LIMITS.labels, seen, placed(fixPlanLabel)),
  };
}

/** A piece that the catalogue doesn't know is left out: nobody could say what it was. */
function readFurniture(...[entry, id, x, y]: Parameters<typeof fixItem>): FurnitureItem | null {
  return isFurnitureKind(entry.kind) ? fixItem(entry, id, x, y) : null;
}
