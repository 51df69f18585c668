import { householdKey, type Kin, pairsIn } from "./kin";

/** Somebody, whom they married, and their children below them. */
export interface Branch {
  readonly couple: readonly string[];
  readonly children: readonly Branch[];
  /** Of all its people. */
  readonly size: number;
}

export interface Branches {
  /** The only partner, if nothing else holds that one in the family. */
  readonly marriedIn: (id: string) => string | undefined;
  /** Somebody with all who descend from them, if that is a branch to itself and no taller than `most`. */
  readonly branchOf: (id: string, most: number) => Branch | undefined;
}

export function branchesIn(kin: Kin): Branches {
  const { partners, households, rowOf } = kin;
  const unions = unionsIn(kin);
  const married = new Set(partners.map(({ from, to }) => householdKey([from, to])));
  const hasParents = new Set(households.flatMap(({ children }) => children));
  const childrenOf = new Map(households.map(({ parents, children }) => [householdKey(parents), children]));

  function marriedIn(id: string): string | undefined {
    const [partner = "", ...others] = unions.get(id) ?? [];
    const isPlain = others.length === 0 && unions.get(partner)?.size === 1 && !hasParents.has(partner);
    return isPlain && married.has(householdKey([id, partner])) && rowOf(id) === rowOf(partner) ? partner : undefined;
  }

  function branchOf(id: string, most: number): Branch | undefined {
    const partner = marriedIn(id);
    const isAlone = !unions.has(id) || (unions.get(id)?.size === 1 && unions.get(id)?.has(id));
    if (!partner && !isAlone) return undefined;
    const couple = partner ? [id, partner] : [id];
    let size = couple.length;
    const children: Branch[] = [];
    for (const child of childrenOf.get(householdKey(couple)) ?? []) {
      const branch = rowOf(child) === rowOf(id) + 1 ? branchOf(child, most - size) : undefined;
      if (!branch) return undefined;
      size += branch.size;
      children.push(branch);
    }
    return size <= most ? { couple, children, size } : undefined;
  }

  return { marriedIn, branchOf };
}

/** With whom somebody is married or has children; themselves, if nobody is known. */
function unionsIn(kin: Kin): ReadonlyMap<string, ReadonlySet<string>> {
  const unions = new Map<string, Set<string>>();
  function add(id: string, others: readonly string[]): void {
    unions.set(id, new Set([...(unions.get(id) ?? []), ...others]));
  }
  for (const pair of pairsIn(kin)) {
    for (const id of pair) add(id, pair.length > 1 ? pair.filter((each) => each !== id) : pair);
  }
  // Families that contradict themselves leave children beside or above their parents: their lines come from below,
  // and with two unions they are part of no branch.
  for (const { parents, children } of kin.households) {
    const lowest = Math.max(...parents.map(kin.rowOf));
    for (const id of children) if (kin.rowOf(id) <= lowest) add(id, ["", id]);
  }
  return unions;
}
