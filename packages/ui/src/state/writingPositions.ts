import {
  ancestorsOf,
  type Binder,
  type BinderNode,
  type CaretSpot,
  isDeleted,
  isInBible,
  makeLocator,
  type WritingPlace,
} from "@marlevo/core";
import { readStored, writeStored } from "./localStore";

/** Where the author wrote in a project, on this machine. */
interface WritingPositions {
  /** The scene of the manuscript last written in. */
  readonly last: string | null;
  readonly spots: Readonly<Record<string, CaretSpot & { readonly at: number }>>;
}

export function savedCaretSpot(projectId: string, nodeId: string): CaretSpot | null {
  const spot = readPositions(projectId).spots[nodeId];
  return spot ? placeOf(spot) : null;
}

export function lastWritingScene(projectId: string): string | null {
  return readPositions(projectId).last;
}

/** Only a scene of the manuscript becomes the place to come back to; fichas and notes keep their carets alone. */
export function rememberCaret(
  projectId: string,
  nodeId: string,
  spot: CaretSpot,
  manuscript: boolean,
  now = Date.now(),
): void {
  const { last, spots } = readPositions(projectId);
  const all = Object.entries({ ...spots, [nodeId]: { ...placeOf(spot), at: now } });
  const newest = all.sort(([, a], [, b]) => a.at - b.at).slice(-MAX_SPOTS);
  const positions: WritingPositions = { last: manuscript ? nodeId : last, spots: Object.fromEntries(newest) };
  writeStored(keyOf(projectId), JSON.stringify(positions));
}

/** The place kept with the last save counts when a crash took what was remembered here since. */
export function takeLastPlace(projectId: string, { nodeId, at, ...spot }: WritingPlace, binder: Binder): void {
  const times = Object.values(readPositions(projectId).spots).map((known) => known.at);
  if (times.every((time) => time < at)) rememberCaret(projectId, nodeId, spot, isManuscriptScene(binder, nodeId), at);
}

export function isManuscriptScene(binder: Binder, nodeId: string): boolean {
  const node = binder.find(({ id }) => id === nodeId);
  return node !== undefined && [node, ...ancestorsOf(binder, node)].some(({ role }) => role === "manuscript");
}

/** The scene to open a project with. */
export function resumableScene(projectId: string, binder: Binder): BinderNode | null {
  const last = lastWritingScene(projectId);
  const scene = binder.find(({ id }) => id === last);
  return scene?.kind === "text" && !isDeleted(scene) ? scene : null;
}

/** What the author is at in the outline. After a look at a ficha it is still the scene last written in. */
export function nodeAtHand(binder: Binder, projectId: string, selectedId: string | null): BinderNode | null {
  const place = selectedId === null ? null : makeLocator(binder)(selectedId);
  return place?.alive && !isInBible(binder, place.node.id) ? place.node : resumableScene(projectId, binder);
}

const MAX_SPOTS = 400;
const NOTHING: WritingPositions = { last: null, spots: {} };

function keyOf(projectId: string): string {
  return `marlevo.writingPosition.${projectId}`;
}

function readPositions(projectId: string): WritingPositions {
  try {
    const { last, spots } = JSON.parse(readStored(keyOf(projectId)) || "{}");
    const sound = Object.entries<Partial<CaretSpot & { at: unknown }> | null>(spots ?? {}).flatMap(([id, spot]) => {
      const { block, offset, before, after, at } = spot ?? {};
      if (!isPlace(block) || !Number.isInteger(block) || !isPlace(offset)) return [];
      const around = typeof before === "string" && typeof after === "string" ? { before, after } : {};
      return [[id, { block, offset, ...around, at: Number(at) || 0 }] as const];
    });
    return { last: typeof last === "string" ? last : null, spots: Object.fromEntries(sound) };
  } catch {
    return NOTHING;
  }
}

function placeOf({ block, offset, before, after }: CaretSpot): CaretSpot {
  return { block, offset, ...(before !== undefined && after !== undefined && { before, after }) };
}

function isPlace(value: unknown): value is number {
  return Number.isFinite(value) && (value as number) >= 0;
}
