import { indexOf } from "../binder/binderIndex";
import type { Binder, BinderNode } from "../binder/binderNode";
import { ancestorsOf, makeLocator } from "../binder/lookups";
import { scenesOfFolder } from "../binder/outline";
import type { GlossaryEntry } from "../glossary/glossaryEntry";
import { remembered } from "../record/remembered";
import { isLoreKind } from "./bibleTemplates";

// A ficha is an ordinary scene that lies in the Bible. Its kind is only a note on its node.

/** The living fichas by their order alone, whatever folders they lie in. The lore screen asks many times at each drawing. */
export const allFichas = remembered((binder: Binder): readonly BinderNode[] => {
  const bible = bibleOf(binder);
  const fichas = new Set(bible && scenesOfFolder(binder, bible.id));
  return binder.filter((node) => fichas.has(node)).sort((a, b) => a.order - b.order);
});

export function fichasOfKind(binder: Binder, kind: string): readonly BinderNode[] {
  return allFichas(binder).filter((ficha) => ficha.loreKind === kind);
}

export function countFichas(binder: Binder, kind: string): number {
  return fichasOfKind(binder, kind).length;
}

/** Those without a kind, or with one that the project no longer has. */
export function unclassifiedFichas(binder: Binder, extraKinds: readonly string[] = []): readonly BinderNode[] {
  return allFichas(binder).filter((ficha) => !isLoreKind(ficha.loreKind, extraKinds));
}

/** The section itself counts. What lies in the trash does not. */
export function isInBible(binder: Binder, nodeId: string): boolean {
  const place = makeLocator(binder)(nodeId);
  return !!place?.alive && [place.node, ...ancestorsOf(binder, place.node)].some((node) => node.role === "bible");
}

export function linkedFicha(binder: Binder, entry: Pick<GlossaryEntry, "bibleNodeId">): BinderNode | null {
  const place = entry.bibleNodeId ? makeLocator(binder)(entry.bibleNodeId) : null;
  return place?.alive && place.node.kind === "text" ? place.node : null;
}

/** The folder for a new ficha: the selected one, or the one of the selected ficha, as long as it is in the Bible. */
export function bibleParentFor(binder: Binder, selectedId: string | null): string | null {
  const bible = bibleOf(binder);
  const selected = selectedId === null ? undefined : indexOf(binder).nodes.get(selectedId);
  if (!bible || !selected || !isInBible(binder, selected.id)) return bible?.id ?? null;
  return selected.kind === "folder" ? selected.id : selected.parentId;
}

function bibleOf(binder: Binder): BinderNode | undefined {
  return binder.find((node) => node.role === "bible");
}
