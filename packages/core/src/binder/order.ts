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
 * The same, for a place where many nodes were put before: each one halves the gap, and after some fifty no number is left between
 * two neighbours. Then these two move apart, with as few others as it takes: what another device puts into the folder meanwhile
 * keeps its place among the rest. None of them gets a new date, for the author has changed none.
 */
export function makeRoom(binder: Binder, siblings: Binder, index: number): { binder: Binder; order: number } {
  const place = placeAmong(siblings, index);
  const order = orderAt(siblings, place);
  const [before, after] = [siblings[place - 1], siblings[place]];
  if ((!before || before.order < order) && (!after || order < after.order)) return { binder, order };

  let [from, to, start, step] = [place, place, 0, 0];
  do {
    [from, to] = [Math.max(from - 1, 0), Math.min(to + 1, siblings.length)];
    start = siblings[from - 1]?.order ?? orderAt(siblings, 0);
    const end = siblings[to]?.order ?? orderAt(siblings, siblings.length);
    step = (end - start) / (to - from + 2);
  } while (step < 1 && to - from < siblings.length);
  const row = siblings.slice(from, to).map(({ id }) => id);
  const orders = new Map(row.toSpliced(place - from, 0, NEW).map((id, i) => [id, start + (i + 1) * step]));
  const spread = binder.map((node) => {
    const wider = orders.get(node.id);
    return wider === undefined ? node : { ...node, order: wider, rev: node.rev + 1 };
  });
  return { binder: spread, order: orders.get(NEW) ?? order };
}

/** No node has this id. */
const NEW = "";

function placeAmong(siblings: Binder, index: number): number {
  return Math.min(Math.max(index, 0), siblings.length);
}
