import type { Binder, BinderNode } from "../binder/binderNode";
import { createNode } from "../binder/createNode";
import { ancestorsOf, findNode, findRoot } from "../binder/lookups";
import { mendBinder } from "../binder/mendBinder";
import { readBinder } from "../binder/readBinder";
import { replaceNode } from "../binder/replaceNode";
import { trashNode } from "../binder/trash";
import type { ImportProvenance } from "../import/importReport";
import { isDeleted } from "../record/entityMeta";
import { isSame } from "../record/isSame";
import { fieldsOf, isText, listOf } from "../record/storedValues";
import { contentPlainText, nodesIn } from "../scene/nodeText";
import { withAutoTitle } from "../scene/withAutoTitle";
import type { DocumentRecord, JoinedChapter, ProjectManifest } from "./records";

type ListScenes = (isWanted: (id: string) => boolean) => Promise<readonly DocumentRecord[]>;

interface UnknownScenes {
  readonly lost: readonly DocumentRecord[];
  /** Of a split or an import that was cut short, and whose text a scene of the outline holds: no words of their own. */
  readonly leftovers: readonly DocumentRecord[];
}

/** The written scenes that no outline knows. Only these are read, unless one of them may be left over. */
export async function findUnknownScenes({ binder }: ProjectManifest, list: ListScenes): Promise<UnknownScenes> {
  const known = new Set(binder.map((node) => node.id));
  const sources = new Set(binder.map(({ source }) => source && sourceOf(source)));
  const unknown = (await list((id) => !known.has(id))).filter(
    (scene) => !isDeleted(scene) && linesOf(scene) !== "\n\n",
  );
  // Imported once more since, and never written in.
  const again = unknown.filter(
    ({ rev, imported }) => rev === 1 && imported?.source && sources.has(sourceOf(imported.source)),
  );
  const written = unknown.filter((scene) => !again.includes(scene));
  const chapters = written.filter(({ content, imported }) => !imported && nodesIn(content)[0]?.type === "chapterTitle");
  if (chapters.length === 0) return { lost: written, leftovers: again };
  const scenes = await list(isLivingIn(binder));
  const joinedAt = joinedIn(scenes);
  const texts = scenes.map(linesOf);
  const leftovers = chapters.filter(
    (chapter) => joinedAt(chapter) !== undefined || texts.some((text) => text.includes(linesOf(chapter))),
  );
  return { lost: written.filter((scene) => !leftovers.includes(scene)), leftovers: [...again, ...leftovers] };
}

/** What the record of a scene says from the moment on in which it has the text of these chapters again. */
export function withJoined(
  scene: DocumentRecord,
  chapters: readonly DocumentRecord[],
  now = new Date(),
): DocumentRecord {
  if (chapters.length === 0) return scene;
  const joined = chapters.map(({ id, updatedAt }) => ({ id, savedAt: updatedAt, joinedAt: now.toISOString() }));
  return { ...scene, joined: [...joinedOf(scene), ...joined] };
}

/** As a file from anywhere holds them. */
function joinedOf({ joined }: DocumentRecord): readonly JoinedChapter[] {
  return listOf(joined).filter(isJoinedChapter);
}

function isJoinedChapter(stored: unknown): stored is JoinedChapter {
  const { id, savedAt, joinedAt } = fieldsOf(stored);
  return [id, savedAt, joinedAt].every(isText);
}

/** When this very text of a chapter came back into a scene. Its author may have changed it there since. */
function joinedIn(scenes: readonly DocumentRecord[]): (chapter: DocumentRecord) => string | undefined {
  const joined = scenes.flatMap(joinedOf);
  return ({ id, updatedAt }) => joined.find((each) => each.id === id && each.savedAt === updatedAt)?.joinedAt;
}

/**
 * The outline without the chapters whose text is in one scene again: a crash may have come before it could tell. Not without one
 * that was brought back or written in since.
 */
export async function withoutJoined(manifest: ProjectManifest, list: ListScenes, now: Date): Promise<ProjectManifest> {
  const scenes = await list(isLivingIn(manifest.binder));
  const joinedAt = joinedIn(scenes);
  const times = new Map(scenes.map((scene) => [scene.id, joinedAt(scene) ?? ""]));
  const isJoined = ({ id, updatedAt }: BinderNode) => {
    const time = times.get(id) ?? "";
    return updatedAt < time && time <= now.toISOString(); // by a clock that was ahead, it would go again each time it is brought back
  };
  const joined = manifest.binder.filter((node) => !isDeleted(node) && isJoined(node));
  if (joined.length === 0) return manifest;
  return { ...manifest, binder: joined.reduce((binder, { id }) => trashNode(binder, id, now), manifest.binder) };
}

function isLivingIn(binder: Binder): (id: string) => boolean {
  const living = new Set(binder.filter((node) => !isDeleted(node)).map((node) => node.id));
  return (id) => living.has(id);
}

function sourceOf({ path, hash, section }: ImportProvenance): string {
  return `${hash} ${section} ${path}`;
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
    if (node) addWithFolders(nodes, copy, node);
  }
  let binder = mendBinder([...nodes.values()], now);
  const parentId = findRoot(binder, "manuscript").id;
  for (const { id, content, imported, createdAt } of lost.toSorted((a, b) => (a.id < b.id ? -1 : 1))) {
    if (nodes.has(id)) continue;
    const made = createNode(binder, { id, kind: "text", title: "", parentId }, now);
    const { title = made.node.title, loreKind, source } = imported ?? {};
    // Whoever knows the scene's own place and name counts more, should that outline turn up yet.
    const foundAt = laterThanItsNode(createdAt, now);
    const [node = made.node] = readBinder([{ ...made.node, createdAt: foundAt, title, loreKind, source, rev: 0 }]);
    binder = withAutoTitle(replaceNode(made.binder, node), id, content, now);
  }
  return { ...manifest, binder };
}

/** By the clock that the text was written with, so that every computer sees which of the two nodes came first. */
function laterThanItsNode(writtenAt: string, now: Date): string {
  return new Date((Date.parse(writtenAt) || now.getTime()) + LONGEST_IMPORT_MS).toISOString();
}

/** It writes the texts first. */
const LONGEST_IMPORT_MS = 3_600_000;

/**
 * An outline older than its own copy was put back. Synopses lie nowhere else, and no screen shows copies of an outline: those
 * written since come back into it, also with scenes that have no other word yet.
 */
export function withLaterSynopses(manifest: ProjectManifest, copy: ProjectManifest, now: Date): ProjectManifest {
  const nodes = new Map(manifest.binder.map((node) => [node.id, node]));
  for (const node of copy.binder) {
    const { id, rev, synopsis } = node;
    const known = nodes.get(id);
    if (!synopsis || isDeleted(node)) continue;
    if (!known) addWithFolders(nodes, copy.binder, node);
    else if (rev > known.rev && synopsis !== known.synopsis) nodes.set(id, { ...known, synopsis, rev });
  }
  const binder = [...nodes.values()];
  return isSame(binder, manifest.binder) ? manifest : { ...manifest, binder: mendBinder(binder, now) };
}

/** A new outline has sections of its own. What stood in those of the old one comes into them. */
function addWithFolders(nodes: Map<string, BinderNode>, binder: Binder, node: BinderNode): void {
  const today = [...nodes.values()];
  for (const each of [node, ...ancestorsOf(binder, node)]) {
    if (each.role || nodes.has(each.id)) continue;
    const role = binder.find(({ id }) => id === each.parentId)?.role;
    const section = role && today.find((root) => root.role === role);
    nodes.set(each.id, section ? { ...each, parentId: section.id } : each);
  }
}

/** With a break at both ends, so that only whole lines are found in it. */
function linesOf({ content }: DocumentRecord): string {
  return `\n${contentPlainText(content)}\n`;
}
