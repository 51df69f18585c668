import type { Binder, BinderNode } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";
import { isDeleted } from "../record/entityMeta";
import { wordsOfContent } from "../scene/wordsOfContent";
import { reasonOf } from "../store/reasonOf";
import type { DocumentRecord, SnapshotRef } from "../store/records";
import { cutTo } from "../text/cleanLine";
import { matcherFor } from "./matcherFor";
import { findInContent, replaceInContent } from "./replaceInContent";
import type { ReplacePreview, ReplaceRequest, ReplaceResult, ReplaceScene } from "./replaceRequest";

/** What replacing needs of the open project. */
export interface ReplacePort {
  loadDocument(id: string): Promise<DocumentRecord>;
  saveDocument(document: DocumentRecord, expectedRev: number): Promise<DocumentRecord>;
  createSnapshot(documentId: string, label: string): Promise<SnapshotRef>;
}

/**
 * The scenes that hold the text, in the order of the binder's list.
 * Candidates, when given, must include every scene that can hold it. The signal ends a preview that a newer one has overtaken.
 */
export async function previewReplace(
  port: ReplacePort,
  binder: Binder,
  request: ReplaceRequest,
  candidates?: ReadonlySet<string>,
  signal?: AbortSignal,
): Promise<ReplacePreview> {
  const scenes: ReplaceScene[] = [];
  const searched = matcherFor(request) ? liveScenes(binder) : [];
  for (const { node, path } of searched) {
    if (candidates && !candidates.has(node.id)) continue;
    signal?.throwIfAborted();
    const document = await loadWritten(port, node);
    if (!document || isDeleted(document)) continue;
    const { count, snippets } = findInContent(document.content, request);
    if (count > 0) scenes.push({ nodeId: node.id, title: node.title, path, count, snippets });
  }
  return { total: scenes.reduce((sum, scene) => sum + scene.count, 0), scenes };
}

/** Each scene is saved only after a snapshot of its text as it was. One that fails is left as it is, and the others go on. */
export async function applyReplace(
  port: ReplacePort,
  binder: Binder,
  request: ReplaceRequest,
  nodeIds: Iterable<string>,
): Promise<ReplaceResult> {
  const chosen = new Set(nodeIds);
  const changed: ReplaceResult["changed"][number][] = [];
  const skipped: ReplaceResult["skipped"][number][] = [];
  const label = `Antes de reemplazar «${cutTo(request.find, 40)}» por «${cutTo(request.replaceWith, 40)}»`;
  for (const { node } of matcherFor(request) ? liveScenes(binder) : []) {
    if (!chosen.has(node.id)) continue;
    const scene = { nodeId: node.id, title: node.title };
    try {
      const document = await port.loadDocument(node.id);
      const { content, count } = replaceInContent(document.content, request);
      if (count === 0) continue;
      await port.createSnapshot(node.id, label);
      const saved = await port.saveDocument({ ...document, content }, document.rev);
      changed.push({ ...scene, count, words: wordsOfContent(saved.content) });
    } catch (error) {
      skipped.push({ ...scene, reason: reasonOf(error) });
    }
  }
  return { total: changed.reduce((sum, scene) => sum + scene.count, 0), changed, skipped };
}

function liveScenes(binder: Binder): readonly { readonly node: BinderNode; readonly path: readonly string[] }[] {
  const locate = makeLocator(binder);
  return binder.flatMap((node) => {
    const place = node.kind === "text" ? locate(node.id) : null;
    return place?.alive ? [{ node, path: place.path }] : [];
  });
}

/** null for a scene that was never written in, and so has no file. A failure names the scene, for the author to look after it. */
async function loadWritten(port: ReplacePort, { id, title }: BinderNode): Promise<DocumentRecord | null> {
  try {
    return await port.loadDocument(id);
  } catch (error) {
    if (error instanceof Error && error.name === "NotFoundError") return null;
    throw new Error(`«${title}»: ${reasonOf(error)}`, { cause: error });
  }
}
