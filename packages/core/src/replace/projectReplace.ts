/*
 * Finds a text in the scenes of a binder and replaces it in those the author chose. Both ways
 * start from the same matcher and the same living scenes, in binder order. The preview only loads
 * and counts, while applying hands the chosen scenes to `rewriteScenes`, which takes the snapshots
 * and saves.
 */
import type { Binder, BinderNode } from "../binder/binderNode";
import { makeLocator } from "../binder/lookups";
import { cutTo } from "../text/cleanLine";
import { matcherFor } from "./matcherFor";
import { findInContent, replaceInContent } from "./replaceInContent";
import type { ReplacePreview, ReplaceRequest, ReplaceResult, ReplaceScene } from "./replaceRequest";
import { type ReplacePort, readWritten, rewriteScenes } from "./rewriteScenes";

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
  // Without a usable search text no scene is loaded, and the preview is empty.
  const searched = matcherFor(request) ? liveScenes(binder) : [];
  for (const { node, path } of searched) {
    if (candidates && !candidates.has(node.id)) continue;
    // Asked before each load, so an overtaken preview rejects and never returns half a result.
    signal?.throwIfAborted();
    const content = await readWritten(port, node);
    if (!content) continue;
    const { count, snippets } = findInContent(content, request);
    if (count > 0) scenes.push({ nodeId: node.id, title: node.title, path, count, snippets });
  }
  return { total: scenes.reduce((sum, scene) => sum + scene.count, 0), scenes };
}

export function applyReplace(
  port: ReplacePort,
  binder: Binder,
  request: ReplaceRequest,
  nodeIds: Iterable<string>,
): Promise<ReplaceResult> {
  const chosen = new Set(nodeIds);
  // Filtering the living scenes, not walking the ids, keeps binder order and drops repeated,
  // unknown and trashed ids: d, c, a, a becomes a, c, d.
  const scenes = (matcherFor(request) ? liveScenes(binder) : []).map(({ node }) => node);
  return rewriteScenes(
    port,
    scenes.filter(({ id }) => chosen.has(id)),
    `Antes de reemplazar «${cutTo(request.find, 40)}» por «${cutTo(request.replaceWith, 40)}»`,
    (content) => replaceInContent(content, request),
  );
}

function liveScenes(binder: Binder): readonly { readonly node: BinderNode; readonly path: readonly string[] }[] {
  const locate = makeLocator(binder);
  return binder.flatMap((node) => {
    const place = node.kind === "text" ? locate(node.id) : null;
    return place?.alive ? [{ node, path: place.path }] : [];
  });
}
