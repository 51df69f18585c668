import { type BinderNode, filterByStatus, filterByTag, filterByText } from "@marlevo/core";
import { useCallback, useState } from "react";

interface Wanted {
  /** null for every status, "" for the nodes without one. */
  readonly status: string | null;
  readonly tag: string | null;
  readonly query: string;
}

const EVERYTHING: Wanted = { status: null, tag: null, query: "" };

/** What the author wants to see of a folder. It lasts for as long as the corkboard shows. */
export function useCorkFilters() {
  const [wanted, setWanted] = useState(EVERYTHING);
  const { status, tag, query } = wanted;
  const clear = useCallback(() => setWanted(EVERYTHING), []);
  return {
    ...wanted,
    isOn: status !== null || tag !== null || query.trim() !== "",
    change: (change: Partial<Wanted>) => setWanted({ ...wanted, ...change }),
    clear,
    apply: (nodes: readonly BinderNode[]) => filterByText(filterByTag(filterByStatus(nodes, status), tag), query),
  };
}

export type CorkFiltersState = ReturnType<typeof useCorkFilters>;
