/*
 * Reads, checks and edits the nodes and links behind family trees and networks. Stored data passes
 * through the normalizer, which reads nodes first and then keeps links between them; the editing
 * functions take such a graph and return a graph without changing the one given. Nodes and links
 * go through the same cleaning whether they are read, added or updated. Adding a link can be
 * refused with a reason, and for parent links that depends on a walk through the ancestors.
 */
import { newId } from "../record/id";
import { append, changeById, removeById, withField } from "../record/itemList";
import { readItems } from "../record/readItems";
import { storedReader } from "../record/storedReader";
import { clean, finite, given, type Loose, link } from "../record/storedValues";
import type { Board } from "./board";
import { ancestorsIn, parentsIn } from "./kinship";

/** Who or what belongs together: a family tree or a network. */
export interface GraphData {
  /**
   * The order counts: the tree layout takes people in this order where nothing else decides their
   * place in a row.
   */
  readonly nodes: readonly GraphNode[];
  /** Both ends are nodes of the graph. */
  readonly links: readonly GraphLink[];
}

export interface GraphNode {
  readonly id: string;
  /** The centre, where the author dragged it. Family trees are laid out by themselves and don't use it. */
  readonly x: number;
  readonly y: number;
  readonly label: string;
  /** The ficha of the person or thing. */
  readonly nodeId?: string;
}

export interface GraphLink {
  readonly id: string;
  readonly from: string;
  readonly to: string;
  readonly kind: LinkKind;
  readonly label?: string;
}

/** A parent or a cause stands at `from`. */
export const LINK_KINDS = ["parent", "partner", "ally", "enemy", "cause", "related"] as const;

export type LinkKind = (typeof LINK_KINDS)[number];

/** The kinds without a direction. */
export const SYMMETRIC: ReadonlySet<LinkKind> = new Set(["partner", "ally", "enemy", "related"]);

/**
 * The comparison runs through `some` because `includes` on this tuple would not accept an unknown
 * value as its argument.
 */
export function isLinkKind(value: unknown): value is LinkKind {
  return LINK_KINDS.some((kind) => kind === value);
}

export const normalizeGraphData = storedReader((stored): GraphData => {
  const nodes = readItems(stored.nodes, MAX_NODES, new Set(), cleanNode);
  // Links are checked against the nodes that survived reading, so a link to a dropped node is
  // dropped too.
  const nodeIds = new Set(nodes.map(({ id }) => id));
  const links = readItems(stored.links, MAX_LINKS, new Set(), ({ from, to, kind, label }, id) => {
    if (typeof from !== "string" || typeof to !== "string" || from === to) return null;
    // Duplicates and circles of parents are not looked for here, so code that walks stored links
    // must be able to end on a circle. `addLink` refuses both for new links.
    return nodeIds.has(from) && nodeIds.has(to) && isLinkKind(kind) ? cleanLink({ id, from, to, kind }, label) : null;
  });
  return { nodes, links };
});

export function boardGraph(board: Board): GraphData {
  return normalizeGraphData(board.data);
}

/** A full graph comes back as it is. */
export function addNode(data: GraphData, node: Omit<GraphNode, "id">, id = newId()): GraphData {
  return withField(data, "nodes", append(data.nodes, cleanNode(node, id), MAX_NODES));
}

/** A ficha set to null or "" is removed. */
export interface GraphNodePatch {
  readonly label?: string;
  readonly nodeId?: string | null;
}

export function updateGraphNode(data: GraphData, id: string, patch: GraphNodePatch): GraphData {
  return changeNode(data, id, patch);
}

export function moveGraphNode(data: GraphData, id: string, x: number, y: number): GraphData {
  return changeNode(data, id, { x, y });
}

/** Its links go with it. */
export function removeGraphNode(data: GraphData, id: string): GraphData {
  const nodes = removeById(data.nodes, id);
  // The same array means that nothing was removed; the graph then keeps its identity and its links
  // are not copied.
  if (nodes === data.nodes) return data;
  return { nodes, links: data.links.filter(({ from, to }) => from !== id && to !== id) };
}

export type AddLinkResult =
  | { readonly ok: true; readonly data: GraphData }
  | { readonly ok: false; readonly reason: "missing" | "self" | "limit" | "duplicate" | "cycle" };

export function addLink(data: GraphData, input: Omit<GraphLink, "id">, id = newId()): AddLinkResult {
  const { from, to, kind, label } = input;
  const isNode = (end: string) => data.nodes.some((node) => node.id === end);
  // The checks run in a fixed order and the first that fails gives the reason: an unknown id
  // linked to itself is "missing", not "self".
  if (!isNode(from) || !isNode(to)) return { ok: false, reason: "missing" };
  if (from === to) return { ok: false, reason: "self" };
  if (data.links.length >= MAX_LINKS) return { ok: false, reason: "limit" };
  if (data.links.some((other) => joinsTheSame(other, input))) return { ok: false, reason: "duplicate" };
  // The new parent must not already descend from the child. With a above b and b above c, a link
  // from c to a is refused, because a is among the ancestors of c. Causes may form a circle, as
  // this looks at parent links alone.
  if (kind === "parent" && isAncestor(data, to, from)) return { ok: false, reason: "cycle" };
  return { ok: true, data: { ...data, links: [...data.links, cleanLink({ id, from, to, kind }, label)] } };
}

/** An empty label is removed. */
export function updateLink(data: GraphData, id: string, patch: { readonly label?: string }): GraphData {
  // An absent label in the patch keeps the old one. An empty one is not absent, so `??` lets it
  // through and `cleanLink` then leaves the key out.
  const links = changeById(data.links, id, ({ label, ...ends }) => cleanLink(ends, patch.label ?? label));
  return withField(data, "links", links);
}

export function removeLink(data: GraphData, id: string): GraphData {
  return withField(data, "links", removeById(data.links, id));
}

export function isAncestor(data: GraphData, ancestor: string, node: string): boolean {
  // The parent map is built anew from all links on each call. A node counts as its own ancestor
  // just when stored links form a circle.
  return ancestorsIn(parentsIn(data.links), node).has(ancestor);
}

const MAX_NODES = 500;
const MAX_LINKS = 2000;

function changeNode(data: GraphData, id: string, patch: Loose<GraphNode>): GraphData {
  // The patch is laid over the old node and the result is cleaned as a whole. The id is passed
  // separately, so a patch can't change it.
  const nodes = changeById(data.nodes, id, (node) => cleanNode({ ...node, ...given(patch) }, id));
  return withField(data, "nodes", nodes);
}

function cleanNode(node: Loose<GraphNode>, id: string): GraphNode {
  const nodeId = link(node.nodeId);
  // The `nodeId` key is left out rather than set to undefined when there is no usable link.
  return { id, x: finite(node.x), y: finite(node.y), label: clean(node.label), ...(nodeId && { nodeId }) };
}

function cleanLink(ends: Omit<GraphLink, "label">, typed: unknown): GraphLink {
  const label = clean(typed);
  return { ...ends, ...(label && { label }) };
}

function joinsTheSame(a: Omit<GraphLink, "id">, b: Omit<GraphLink, "id">): boolean {
  // Two nodes may be joined more than once if the kinds differ, as partners who are also enemies.
  if (a.kind !== b.kind) return false;
  // Partner a to b is the same as partner b to a. Parent links in opposite directions are not
  // duplicates; the cycle check catches those.
  return (a.from === b.from && a.to === b.to) || (SYMMETRIC.has(a.kind) && a.from === b.to && a.to === b.from);
}
