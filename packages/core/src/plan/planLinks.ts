import type { Plan, PlanRef } from "./plan";
import type { FurnitureItem, Opening, Room } from "./planItems";

/** A thing of a plan that leads to a scene or ficha. */
export interface PlanLink {
  readonly floorId: string;
  readonly floorName: string;
  readonly ref: PlanRef;
  readonly name: string;
  readonly nodeId: string;
}

type LinkedThing = ["room", Room] | ["opening", Opening] | ["item", FurnitureItem];

/** Floor by floor: the rooms, then the openings, then the furniture. */
export function planLinks(plan: Plan, nameOf: (...linked: LinkedThing) => string): PlanLink[] {
  return plan.floors.flatMap((floor) => {
    const things: LinkedThing[] = [
      ...floor.rooms.map((room): LinkedThing => ["room", room]),
      ...floor.openings.map((opening): LinkedThing => ["opening", opening]),
      ...floor.items.map((item): LinkedThing => ["item", item]),
    ];
    return things.flatMap((linked) => {
      const [type, { id, nodeId }] = linked;
      if (!nodeId) return [];
      return [{ floorId: floor.id, floorName: floor.name, ref: { type, id }, name: nameOf(...linked), nodeId }];
    });
  });
}
