import { remembered } from "../record/remembered";
import { compareNames } from "../text/compareTexts";
import { foldText } from "../text/foldText";
import type { Binder, BinderNode } from "./binderNode";
import { makeLocator } from "./lookups";
import { outlineRows } from "./outline";

/** A folder that the corkboard can show. */
export interface CorkContainer {
  readonly id: string;
  /** The titles from the outermost folder down to this one. */
  readonly path: readonly string[];
}

/** All living folders in reading order, without the trash. */
export function corkContainers(binder: Binder): readonly CorkContainer[] {
  const locate = makeLocator(binder);
  return outlineRows(binder, null)
    .map((row) => row.node)
    .filter((node) => node.kind === "folder" && node.role !== "trash")
    .map((node) => ({ id: node.id, path: [...(locate(node.id)?.path ?? []), node.title] }));
}

/** null keeps every node, and the empty text those without a status. */
export function filterByStatus(nodes: readonly BinderNode[], status: string | null): readonly BinderNode[] {
  if (status === null) return nodes;
  const wanted = foldText(status);
  return nodes.filter((node) => foldText(node.status ?? "") === wanted);
}

export function filterByTag(nodes: readonly BinderNode[], tag: string | null): readonly BinderNode[] {
  if (tag === null) return nodes;
  const wanted = foldText(tag);
  return nodes.filter((node) => node.tags?.some((each) => foldText(each) === wanted));
}

/** Looks in titles, synopses and tags. */
export function filterByText(nodes: readonly BinderNode[], query: string): readonly BinderNode[] {
  const needle = foldText(query).trim();
  return needle === "" ? nodes : nodes.filter((node) => searchedText(node).includes(needle));
}

export type SortKey = "title" | "status" | "words";

/** Nodes without a value come last in either direction, and equal ones stay in reading order. */
export function sortNodes(
  nodes: readonly BinderNode[],
  key: SortKey,
  direction: "asc" | "desc" = "asc",
): readonly BinderNode[] {
  const sign = direction === "asc" ? 1 : -1;
  const hasValue = (node: BinderNode) => node[key] !== undefined && node[key] !== "";
  const sorted = nodes.filter(hasValue).sort((a, b) => sign * compareValues(a[key], b[key]));
  return [...sorted, ...nodes.filter((node) => !hasValue(node))];
}

function compareValues(a: string | number | undefined, b: string | number | undefined): number {
  return typeof a === "number" && typeof b === "number" ? a - b : compareNames(String(a), String(b));
}

/** The filter runs at every key press over all synopses, so each node is folded once. */
const searchedText = remembered(({ title, synopsis = "", tags = [] }: BinderNode) =>
  foldText([title, synopsis, ...tags].join("\n")),
);
