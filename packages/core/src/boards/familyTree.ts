import type { GraphData } from "./graph";
import { parentsIn, partnersIn, type Relatives } from "./kinship";

/** Where a person stands in a family tree, in diagram units. */
export interface TreePlace {
  readonly x: number;
  readonly y: number;
  /** The row, from 0 at the top. */
  readonly generation: number;
}

/**
 * Lays out a family tree: one row for each generation, parents above their children, partners side by side.
 * Children stand in the order of their parents, and those who married into the family after them.
 */
export function layoutTree(
  data: GraphData,
  { gapX = 200, gapY = 150 }: { readonly gapX?: number; readonly gapY?: number } = {},
): ReadonlyMap<string, TreePlace> {
  const parents = parentsIn(data.links);
  const partners = partnersIn(data.links, parents);
  const placeInRow = new Map<string, number>();
  const places = new Map<string, TreePlace>();
  generationsOf(data, parents, partners).forEach((people, generation) => {
    const row = withPartners(inOrderOfParents(people, parents, placeInRow), partners);
    row.forEach((id, i) => {
      placeInRow.set(id, i);
      places.set(id, { x: (i - (row.length - 1) / 2) * gapX, y: generation * gapY, generation });
    });
  });
  return places;
}

/** Everyone stands at least one row below each parent, and on the row of each partner. */
function generationsOf({ nodes }: GraphData, parents: Relatives, partners: Relatives): readonly (readonly string[])[] {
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
  return rows.map((row) => people.filter((id) => generationOf(id) === row));
}

function inOrderOfParents(row: readonly string[], parents: Relatives, placeInRow: ReadonlyMap<string, number>) {
  const middleOfParents = (id: string): number => {
    const places = (parents.get(id) ?? []).flatMap((parent) => placeInRow.get(parent) ?? []);
    return places.length > 0 ? places.reduce((sum, place) => sum + place) / places.length : Number.MAX_VALUE;
  };
  return row.toSorted((a, b) => middleOfParents(a) - middleOfParents(b));
}

/** Each person is followed by the partners on the same row who have no place yet. */
function withPartners(row: readonly string[], partners: Relatives): readonly string[] {
  const placed = new Set<string>();
  for (const id of row) {
    if (placed.has(id)) continue;
    placed.add(id);
    for (const partner of partners.get(id) ?? []) if (row.includes(partner)) placed.add(partner);
  }
  return [...placed];
}
