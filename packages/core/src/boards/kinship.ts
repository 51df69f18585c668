import type { GraphLink } from "./graph";

/** The ids of each person's parents, or of the partners. */
export type Relatives = ReadonlyMap<string, readonly string[]>;

export function parentsIn(links: readonly GraphLink[]): Relatives {
  const parents = new Map<string, string[]>();
  for (const { kind, from, to } of links) if (kind === "parent") addRelative(parents, to, from);
  return parents;
}

/** Those who share a row of the tree. Who married an ancestor, as Oedipus did, can't: the marriage doesn't count. */
export function partnersIn(links: readonly GraphLink[], parents: Relatives): Relatives {
  const partners = new Map<string, string[]>();
  for (const { kind, from, to } of links) {
    if (kind !== "partner" || ancestorsIn(parents, from).has(to) || ancestorsIn(parents, to).has(from)) continue;
    addRelative(partners, from, to);
    addRelative(partners, to, from);
  }
  return partners;
}

/** Stored data may hold people who descend from themselves; the walk ends all the same. */
export function ancestorsIn(parents: Relatives, id: string): ReadonlySet<string> {
  const found = new Set(parents.get(id));
  for (const ancestor of found) for (const parent of parents.get(ancestor) ?? []) found.add(parent);
  return found;
}

function addRelative(relatives: Map<string, string[]>, id: string, relative: string): void {
  const known = relatives.get(id);
  if (known) known.push(relative);
  else relatives.set(id, [relative]);
}
