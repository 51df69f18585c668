import type { GraphLink } from "../graph";
import { groupsOf } from "./kin";

/**
 * Who married into a family may have parents too. The longest chain of ancestors would leave these at the very top, rows
 * away; here they come down to the row above their child.
 */
export function closeUp(
  links: readonly GraphLink[],
  generations: ReadonlyMap<string, number>,
): ReadonlyMap<string, number> {
  const rows = new Map(generations);
  const rowOf = (id: string) => rows.get(id) ?? 0;
  const beside = links.filter(({ kind, from, to }) => kind === "partner" && rowOf(from) === rowOf(to));
  const parents = links.filter(({ kind, from, to }) => kind === "parent" && rowOf(from) < rowOf(to));
  const lowestFirst = groupsOf([...rows.keys()], beside).toSorted(([a = ""], [b = ""]) => rowOf(b) - rowOf(a));
  for (const household of lowestFirst) {
    const members = new Set(household);
    const children = parents.filter(({ from }) => members.has(from)).map(({ to }) => rowOf(to));
    const ties = parents.filter(({ to }) => members.has(to)).length;
    if (children.length === 0 || ties > children.length) continue;
    for (const id of household) rows.set(id, Math.min(...children) - 1);
  }
  return withoutEmptyRows(rows);
}

function withoutEmptyRows(rows: ReadonlyMap<string, number>): ReadonlyMap<string, number> {
  const used = [...new Set(rows.values())].sort((a, b) => a - b);
  return new Map([...rows].map(([id, row]) => [id, used.indexOf(row)]));
}
