import { createNode } from "../binder/createNode";
import { findRoot } from "../binder/lookups";
import { mendBinder } from "../binder/mendBinder";
import { replaceNode } from "../binder/replaceNode";
import { isDeleted } from "../record/entityMeta";
import { contentPlainText, nodesIn } from "../scene/nodeText";
import { withAutoTitle } from "../scene/withAutoTitle";
import type { DocumentRecord, ProjectManifest } from "./records";

type ListScenes = (isWanted: (id: string) => boolean) => Promise<readonly DocumentRecord[]>;

interface UnknownScenes {
  readonly lost: readonly DocumentRecord[];
  /** Chapters of a split that was cut short: the scene that was to be split still holds their text. */
  readonly leftovers: readonly DocumentRecord[];
}

/** The written scenes that no outline knows. Only these are read, unless one of them may be left over. */
export async function findUnknownScenes({ binder }: ProjectManifest, list: ListScenes): Promise<UnknownScenes> {
  const known = new Set(binder.map((node) => node.id));
  const written = (await list((id) => !known.has(id))).filter(
    (scene) => !isDeleted(scene) && linesOf(scene) !== "\n\n",
  );
  const chapters = written.filter(({ content }) => nodesIn(content)[0]?.type === "chapterTitle");
  if (chapters.length === 0) return { lost: written, leftovers: [] };
  const texts = (await list((id) => known.has(id))).map(linesOf);
  const leftovers = chapters.filter((chapter) => texts.some((text) => text.includes(linesOf(chapter))));
  return { lost: written.filter((scene) => !leftovers.includes(scene)), leftovers };
}

/**
 * An outline may lack scenes that were begun since it was saved: after a crash, on a full disk, or when an older copy of it was
 * put back. They come back at the end of the manuscript, in the order in which they were begun.
 */
export function withLostScenes(manifest: ProjectManifest, lost: readonly DocumentRecord[], now: Date): ProjectManifest {
  if (lost.length === 0) return manifest;
  let binder = mendBinder(manifest.binder, now);
  const parentId = findRoot(binder, "manuscript").id;
  for (const { id, content } of lost.toSorted((a, b) => (a.id < b.id ? -1 : 1))) {
    const made = createNode(binder, { id, kind: "text", title: "", parentId }, now);
    // Whoever knows the scene's own place and name counts more, should that outline turn up yet.
    binder = withAutoTitle(replaceNode(made.binder, { ...made.node, rev: 0 }), id, content, now);
  }
  return { ...manifest, binder };
}

/** With a break at both ends, so that only whole lines are found in it. */
function linesOf({ content }: DocumentRecord): string {
  return `\n${contentPlainText(content)}\n`;
}
