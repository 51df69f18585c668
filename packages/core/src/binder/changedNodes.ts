import { isSame } from "../record/isSame";
import type { Binder, BinderNode } from "./binderNode";

/** All nodes of an outline in their order. Those that stayed as they were are told by their places in the list before. */
export type NodesChange = readonly (BinderNode | Stretch)[];

interface Stretch {
  readonly from: number;
  /** Behind the last one. */
  readonly to: number;
}

export function changedNodes(before: Binder, after: Binder): NodesChange {
  const places = new Map(before.map(({ id }, place) => [id, place]));
  const change: (BinderNode | Stretch)[] = [];
  for (const node of after) {
    const place = places.get(node.id);
    const last = change.at(-1);
    if (place === undefined || !isSame(before[place], node)) change.push(node);
    else if (last && "from" in last && last.to === place) change[change.length - 1] = { ...last, to: place + 1 };
    else change.push({ from: place, to: place + 1 });
  }
  return change;
}

/** null when the outline has no such places, so it is not the one that the change was made to. */
export function withChangedNodes(binder: Binder, change: NodesChange): Binder | null {
  const isHere = ({ from, to }: Stretch) =>
    Number.isInteger(from) && Number.isInteger(to) && 0 <= from && from < to && to <= binder.length;
  if (!change.every((part) => !("from" in part) || isHere(part))) return null;
  return change.flatMap((part) => ("from" in part ? binder.slice(part.from, part.to) : part));
}
