import type { Binder, BinderNode } from "../binder/binderNode";
import { findRoot } from "../binder/lookups";
import { scenesOfFolder } from "../binder/outline";
import { workAhead } from "../record/workAhead";
import type { ReplaceResult } from "../replace/replaceRequest";
import { type ReplacePort, readWritten, rewriteScenes } from "../replace/rewriteScenes";
import type { GlossaryEntry } from "./glossaryEntry";
import { italicizeEntries, pendingByEntry } from "./italicizeTerms";
import { liveEntries } from "./liveEntries";

/** The words of the glossary that stand in the manuscript without italics. */
export interface GlossaryItalicPreview {
  /** Places in the text. One that two words cover counts once here, and for both of them below. */
  readonly total: number;
  readonly scenes: readonly { readonly nodeId: string; readonly title: string; readonly count: number }[];
  /** Most frequent first. */
  readonly terms: readonly GlossaryItalicTerm[];
}

export interface GlossaryItalicTerm {
  readonly entryId: string;
  readonly term: string;
  /** "" without one. */
  readonly category: string;
  readonly count: number;
}

/** Most of the time goes by on their way from the disk. */
const SCENES_AT_ONCE = 8;

export async function previewGlossaryItalic(
  port: Pick<ReplacePort, "loadDocument">,
  binder: Binder,
  entries: readonly GlossaryEntry[],
): Promise<GlossaryItalicPreview> {
  const living = liveEntries(entries);
  const counts = new Map<string, number>();
  const scenes: GlossaryItalicPreview["scenes"][number][] = [];
  const read = async (node: BinderNode) => ({ node, content: await readWritten(port, node) });
  for await (const { node, content } of workAhead(manuscriptScenes(binder), SCENES_AT_ONCE, read)) {
    const pending = content ? pendingByEntry(content, living) : [];
    if (!content || pending.length === 0) continue;
    for (const { entryId, count } of pending) counts.set(entryId, (counts.get(entryId) ?? 0) + count);
    scenes.push({ nodeId: node.id, title: node.title, count: italicizeEntries(content, living).count });
  }
  const terms = living.flatMap(({ id, term, category = "" }) => {
    const count = counts.get(id);
    return count ? [{ entryId: id, term, category: category.trim(), count }] : [];
  });
  return {
    total: scenes.reduce((sum, scene) => sum + scene.count, 0),
    scenes,
    terms: terms.sort((a, b) => b.count - a.count),
  };
}

export function applyGlossaryItalic(
  port: ReplacePort,
  binder: Binder,
  entries: readonly GlossaryEntry[],
  entryIds: readonly string[],
  nodeIds: readonly string[],
): Promise<ReplaceResult> {
  const picked = liveEntries(entries).filter(({ id }) => entryIds.includes(id));
  return rewriteScenes(
    port,
    manuscriptScenes(binder).filter(({ id }) => nodeIds.includes(id)),
    "Antes de poner en cursiva las palabras del glosario",
    (content) => italicizeEntries(content, picked),
  );
}

function manuscriptScenes(binder: Binder): readonly BinderNode[] {
  return scenesOfFolder(binder, findRoot(binder, "manuscript").id);
}
