import { indexOf } from "../binder/binderIndex";
import type { BinderNode } from "../binder/binderNode";
import { isSame } from "../record/isSame";
import type { Fields } from "../record/storedValues";
import type { ProjectManifest } from "../store/records";
import { compareRecency } from "./compareRecency";
import { isMadeFrom } from "./outlineSaves";

/**
 * What two outlines were both made from, out of those that are `known`. It may be several: when two computers join the same two
 * outlines at one time, both of these are the past of whatever follows. null when none is known.
 */
export function commonPast(
  ours: ProjectManifest,
  theirs: ProjectManifest,
  known: readonly ProjectManifest[],
): ProjectManifest | null {
  const common = [ours, theirs, ...known].filter((past) => isMadeFrom(ours, past) && isMadeFrom(theirs, past));
  const isOlder = (past: ProjectManifest, other: ProjectManifest) =>
    isMadeFrom(other, past) && !isMadeFrom(past, other);
  const latest = common.filter((past) => !common.some((other) => isOlder(past, other)));
  if (latest.length === 0) return null;
  const sides = compareRecency(ours, theirs) > 0 ? [theirs, ours] : [ours, theirs]; // every computer finds the same past
  const nodes = new Map<string, BinderNode[]>();
  for (const node of latest.flatMap(({ binder }) => binder)) nodes.set(node.id, [...(nodes.get(node.id) ?? []), node]);
  const binder = Array.from(nodes, ([id, pasts]) => {
    const sidesOfIt = sides.flatMap((side) => indexOf(side.binder).nodes.get(id) ?? []);
    return pasts.every((past) => isSame(past, pasts[0])) ? (pasts[0] as BinderNode) : joinNodes(pasts, sidesOfIt);
  });
  return { ...joinFields(latest, sides), binder, rev: 0 }; // a drive puts older ones in place, so no revision says what came first
}

/** Both computers have had every paragraph of its synopses. Whichever is missing now was taken out. */
function joinNodes(pasts: readonly BinderNode[], sides: readonly BinderNode[]): BinderNode {
  const paragraphs = new Set(pasts.flatMap(({ synopsis }) => synopsis?.split("\n\n") ?? []));
  return { ...joinFields(pasts, sides), synopsis: [...paragraphs].join("\n\n") || undefined, rev: 0 };
}

/** Where the pasts differ, what one side still has of them is what the other has changed. */
function joinFields<T extends object>(pasts: readonly T[], sides: readonly T[]): T {
  const valuesOf = (all: readonly T[], name: string) => all.map((each) => (each as Fields)[name]);
  const names = new Set(pasts.flatMap((past) => Object.keys(past)));
  const fields = Array.from(names, (name) => {
    const values = valuesOf(pasts, name);
    const kept = valuesOf(sides, name).filter((value) => values.some((past) => isSame(past, value)));
    return [name, [...kept, ...values][0]];
  });
  return Object.fromEntries(fields);
}
