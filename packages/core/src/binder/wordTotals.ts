import { isDeleted } from "../record/entityMeta";
import { remembered } from "../record/remembered";
import type { Binder, BinderNode } from "./binderNode";
import { ancestorsOf, makeLocator } from "./lookups";
import { outlineRows } from "./outline";

export interface WordTotal {
  readonly words: number;
  /** Scenes that were not counted yet. */
  readonly unknown: number;
}

/** The words of the scene being written, which run ahead of its stored count. */
export interface LiveWords {
  readonly id: string;
  readonly words: number;
}

/**
 * The words of a node and of all that lives below it.
 * It is asked at every key press, so the stored counts are added up once for each outline and only the open scene is exchanged.
 */
export function totalWords(binder: Binder, id: string, live?: LiveWords | null): WordTotal {
  const locate = makeLocator(binder);
  const node = locate(id)?.node;
  if (!node || isDeleted(node)) return { words: 0, unknown: 0 };
  const stored = storedTotal(binder, node);
  const scene = live && locate(live.id)?.node;
  if (!live || scene?.kind !== "text" || !isLiveBelow(binder, scene, node)) return stored;
  const counted = countOf(scene);
  return { words: stored.words - counted.words + live.words, unknown: stored.unknown - counted.unknown };
}

/** The living scenes without a stored count. */
export function nodesMissingWords(binder: Binder): readonly BinderNode[] {
  const locate = makeLocator(binder);
  return binder.filter((node) => node.kind === "text" && node.words === undefined && locate(node.id)?.alive);
}

/** A count is no edit of the outline, so neither revision nor time move. */
export function withWords(binder: Binder, id: string, words: number): Binder {
  return withWordsOfAll(binder, new Map([[id, words]]));
}

/** Of many scenes in one go, by their ids. */
export function withWordsOfAll(binder: Binder, counts: ReadonlyMap<string, number>): Binder {
  const isCountedAnew = ({ id, words }: BinderNode) => (counts.get(id) ?? words) !== words;
  if (!binder.some(isCountedAnew)) return binder;
  return binder.map((node) => (isCountedAnew(node) ? { ...node, words: counts.get(node.id) ?? 0 } : node));
}

const totalsOf = remembered(() => new Map<string, WordTotal>());

function storedTotal(binder: Binder, node: BinderNode): WordTotal {
  const totals = totalsOf(binder);
  const known = totals.get(node.id);
  if (known) return known;
  const counts = [node, ...outlineRows(binder, node.id).map((row) => row.node)].map(countOf);
  const total = {
    words: counts.reduce((sum, count) => sum + count.words, 0),
    unknown: counts.reduce((sum, count) => sum + count.unknown, 0),
  };
  totals.set(node.id, total);
  return total;
}

function countOf(node: BinderNode): WordTotal {
  if (node.kind === "folder") return { words: 0, unknown: 0 };
  return { words: node.words ?? 0, unknown: node.words === undefined ? 1 : 0 };
}

function isLiveBelow(binder: Binder, scene: BinderNode, top: BinderNode): boolean {
  const chain = [scene, ...ancestorsOf(binder, scene)];
  const height = chain.indexOf(top);
  return height >= 0 && !chain.slice(0, height).some(isDeleted);
}
