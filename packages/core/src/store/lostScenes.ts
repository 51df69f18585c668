import type { Binder } from "../binder/binderNode";
import { createNode } from "../binder/createNode";
import { ancestorsOf, findNode, findRoot } from "../binder/lookups";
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
  const living = new Set(binder.filter((node) => !isDeleted(node)).map((node) => node.id));
  const texts = (await list((id) => living.has(id))).map(linesOf);
  const leftovers = chapters.filter((chapter) => texts.some((text) => text.includes(linesOf(chapter))));
  return { lost: written.filter((scene) => !leftovers.includes(scene)), leftovers };
}

/**
 * An outline may lack scenes that were begun since it was saved: after a crash, on a full disk, or when an older one was put
 * back. Each takes the place it has in the first of the copies that knows it, together with its folders. The others come back
 * at the end of the manuscript, in the order in which they were begun.
 */
export function withLostScenes(
  manifest: ProjectManifest,
  lost: readonly DocumentRecord[],
  copies: readonly Binder[],
  now: Date,
): ProjectManifest {
  const nodes = new Map(manifest.binder.map((node) => [node.id, node]));
  for (const { id } of lost) {
    const copy = copies.find((binder) => binder.some((node) => node.id === id));
    const node = copy && findNode(copy, id);
    if (node) for (const each of [node, ...ancestorsOf(copy, node)]) nodes.set(each.id, nodes.get(each.id) ?? each);
  }
  let binder = mendBinder([...nodes.values()], now);
  const parentId = findRoot(binder, "manuscript").id;
  for (const { id, content } of lost.toSorted((a, b) => (a.id < b.id ? -1 : 1))) {
    if (nodes.has(id)) continue;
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
