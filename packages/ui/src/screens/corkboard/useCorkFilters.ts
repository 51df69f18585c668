import { type BinderNode, filterByStatus, filterByTag, filterByText } from "@marlevo/core";
import { useCallback, useState } from "react";

export interface Wanted {
  /** null for every status, "" for the nodes without one. */
  readonly status: string | null;
  readonly tag: string | null;
  readonly query: string;
}

const EVERYTHING: Wanted = { status: null, tag: null, query: "" };

/** What the author wants to see of a folder. It lasts for as long as the corkboard shows. */
export function useCorkFilters() {
  const [wanted, setWanted] = useState(EVERYTHING);
  return {
    wanted,
    change: (change: Partial<Wanted>) => setWanted({ ...wanted, ...change }),
    clear: useCallback(() => setWanted(EVERYTHING), []),
  };
}

export type CorkFiltersState = ReturnType<typeof useCorkFilters>;

export function wantsAll({ status, tag, query }: Wanted): boolean {
  return status === null && tag === null && query.trim() === "";
}

export function onlyWanted(nodes: readonly BinderNode[], { status, tag, query }: Wanted): readonly BinderNode[] {
  return filterByText(filterByTag(filterByStatus(nodes, status), tag), query);
}
