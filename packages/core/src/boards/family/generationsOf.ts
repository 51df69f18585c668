import type { GraphData } from "../graph";
import { parentsIn, partnersIn } from "../kinship";

/** The row of each person in a family tree, from 0 at the top: below each parent, and beside each partner. */
export function generationsOf({ nodes, links }: GraphData): ReadonlyMap<string, number> {
  const parents = parentsIn(links);
  const partners = partnersIn(links, parents);
  const people = nodes.map(({ id }) => id);
  const generations = new Map<string, number>();
  const generationOf = (id: string) => generations.get(id) ?? 0;
  let isSettled = false;
  // Families that contradict themselves never settle. The rows that they leave empty are closed up below.
  for (let pass = 0; !isSettled && pass < people.length + 2; pass++) {
    isSettled = true;
    for (const id of people) {
      const below = (parents.get(id) ?? []).map((parent) => generationOf(parent) + 1);
      const beside = (partners.get(id) ?? []).map(generationOf);
      const generation = Math.max(generationOf(id), ...below, ...beside);
      if (generation > generationOf(id)) isSettled = false;
      generations.set(id, generation);
    }
  }
  const rows = [...new Set(generations.values())].sort((a, b) => a - b);
  return new Map(people.map((id) => [id, rows.indexOf(generationOf(id))]));
}
