import type { GraphLink } from "../graph";
import { addTo } from "./lists";

/** People whom links join, with their row in the tree. */
export interface Kin {
  readonly people: readonly string[];
  readonly partners: readonly GraphLink[];
  readonly households: readonly Household[];
  readonly rowOf: (id: string) => number;
}

/** Those who have the same parents, whether these are partners or not. */
export interface Household {
  readonly parents: readonly string[];
  readonly children: readonly string[];
}

export function kinOf(people: readonly string[], links: readonly GraphLink[], rowOf: (id: string) => number): Kin {
  const known = new Set(people);
  const own = links.filter(({ from, to }) => known.has(from) && known.has(to));
  const partners = own.filter(({ kind }) => kind === "partner");
  return { people, partners, households: householdsOf(people, own), rowOf };
}

/** Whoever belongs side by side: partners, and the parents of somebody. One parent alone is a pair of one. */
export function pairsIn({ partners, households }: Kin): readonly (readonly string[])[] {
  return [...partners.map(({ from, to }) => [from, to]), ...households.map(({ parents }) => parents)];
}

export function householdKey(parents: readonly string[]): string {
  return parents.toSorted().join(" ");
}

/** Groups that no link of a family joins, each in the order of the list. */
export function groupsOf(people: readonly string[], links: readonly GraphLink[]): readonly (readonly string[])[] {
  const groups = new Map(people.map((id) => [id, [id]]));
  for (const { kind, from, to } of links) {
    const [a, b] = [groups.get(from), groups.get(to)];
    if (!a || !b || a === b || (kind !== "parent" && kind !== "partner")) continue;
    a.push(...b);
    for (const id of b) groups.set(id, a);
  }
  const order = new Map(people.map((id, index) => [id, index]));
  return [...new Set(groups.values())].map((group) => group.sort((a, b) => (order.get(a) ?? 0) - (order.get(b) ?? 0)));
}

function householdsOf(people: readonly string[], links: readonly GraphLink[]): readonly Household[] {
  const parentsOf = new Map<string, string[]>();
  for (const { kind, from, to } of links) if (kind === "parent") addTo(parentsOf, to, from);
  const children = new Map<string, string[]>();
  const parentsAt = new Map<string, readonly string[]>();
  for (const child of people) {
    const parents = [...new Set(parentsOf.get(child))];
    if (parents.length === 0) continue;
    const key = householdKey(parents);
    if (!parentsAt.has(key)) parentsAt.set(key, parents);
    addTo(children, key, child);
  }
  return [...parentsAt].map(([key, parents]) => ({ parents, children: children.get(key) ?? [] }));
}
