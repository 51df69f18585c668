import { newId } from "../record/id";
import { removeById, withField } from "../record/itemList";
import { clean } from "../record/storedValues";
import { changeFloor, DEFAULT_FLOOR_ID, emptyFloor, type Floor, MAX_FLOORS, type Plan } from "./plan";

// What can't be done (too many floors, an unknown one) gives back the very same plan.

export function addFloor(plan: Plan, name: string, id = newId()): Plan {
  if (plan.floors.length >= MAX_FLOORS) return plan;
  const floor = emptyFloor(id, clean(name, 60) || `Planta ${plan.floors.length + 1}`);
  return { ...plan, floors: [...plan.floors, floor] };
}

export function renameFloor(plan: Plan, floorId: string, name: string): Plan {
  const newName = clean(name, 60);
  return newName ? changeFloor(plan, floorId, (floor) => withField(floor, "name", newName)) : plan;
}

/** A plan keeps at least one floor. */
export function removeFloor(plan: Plan, floorId: string): Plan {
  return plan.floors.length > 1 ? withField(plan, "floors", removeById(plan.floors, floorId)) : plan;
}

/** The floor with that id, or else the first one. */
export function findFloor(plan: Plan, floorId: string): Floor {
  return plan.floors.find(({ id }) => id === floorId) ?? plan.floors[0] ?? emptyFloor(DEFAULT_FLOOR_ID);
}

/** The copy stands right after its source, and nothing on it shares an id with it. */
export function duplicateFloor(plan: Plan, floorId: string, id = newId()): Plan {
  const index = plan.floors.findIndex((floor) => floor.id === floorId);
  const source = plan.floors[index];
  if (!source || plan.floors.length >= MAX_FLOORS) return plan;
  const copy: Floor = {
    id,
    name: clean(`${source.name} (copia)`, 60),
    walls: withNewIds(source.walls),
    rooms: withNewIds(source.rooms),
    openings: withNewIds(source.openings),
    stairs: withNewIds(source.stairs),
    items: withNewIds(source.items),
    images: withNewIds(source.images),
    labels: withNewIds(source.labels),
  };
  return { ...plan, floors: plan.floors.toSpliced(index + 1, 0, copy) };
}

export function moveFloor(plan: Plan, floorId: string, by: number): Plan {
  const index = plan.floors.findIndex(({ id }) => id === floorId);
  const floor = plan.floors[index];
  if (!floor || by === 0 || !plan.floors[index + by]) return plan;
  return { ...plan, floors: plan.floors.toSpliced(index, 1).toSpliced(index + by, 0, floor) };
}

function withNewIds<T extends { readonly id: string }>(things: readonly T[]): T[] {
  return things.map((thing) => ({ ...thing, id: newId() }));
}
