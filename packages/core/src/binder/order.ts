import { touch } from "../record/entityMeta";
import type { Binder } from "./binderNode";

export const ORDER_STEP = 1024;

/** The order that puts a node at this place among its siblings, which stand in outline order. */
export function orderAt(siblings: Binder, index: number): number {
  const place = placeAmong(siblings, index);
  const before = siblings[place - 1];
  const after = siblings[place];
  if (before && after) return (before.order + after.order) / 2;
  if (before) return before.order + ORDER_STEP;
  return after ? after.order - ORDER_STEP : ORDER_STEP;
}

/**
 * The same, for a place where many nodes were put before: each one halves the gap, and after some fifty no number is left between two neighbours.
 * Then all the siblings are spread out again.
 */
export function makeRoom(
  binder: Binder,
  siblings: Binder,
  index: number,
  now: Date,
): { binder: Binder; order: number } {
  const place = placeAmong(siblings, index);
  const order = orderAt(siblings, place);
  const [before, after] = [siblings[place - 1], siblings[place]];
  if ((!before || before.order < order) && (!after || order < after.order)) return { binder, order };

  const orders = new Map(siblings.map(({ id }, i) => [id, (i < place ? i + 1 : i + 2) * ORDER_STEP]));
  const spread = binder.map((node) => {
    const wider = orders.get(node.id) ?? node.order;
    return wider === node.order ? node : touch({ ...node, order: wider }, now);
  });
  return { binder: spread, order: (place + 1) * ORDER_STEP };
}

function placeAmong(siblings: Binder, index: number): number {
  return Math.min(Math.max(index, 0), siblings.length);
}
