import { createNode } from "../binder/createNode";
import { findRoot } from "../binder/lookups";
import { mendBinder } from "../binder/mendBinder";
import { isDeleted } from "../record/entityMeta";
import { contentPlainText } from "../scene/nodeText";
import { withAutoTitle } from "../scene/withAutoTitle";
import type { DocumentRecord, ProjectManifest } from "./records";

/**
 * After a crash, or from an older copy, the outline may lack scenes that were begun since, and nobody would find their texts
 * again. They come back at the end of the manuscript, in the order in which they were begun.
 */
export function withLostScenes(
  manifest: ProjectManifest,
  unknown: readonly DocumentRecord[],
  now: Date,
): ProjectManifest {
  const lost = unknown.filter((document) => !isDeleted(document) && contentPlainText(document.content) !== "");
  if (lost.length === 0) return manifest;
  let binder = mendBinder(manifest.binder, now);
  const parentId = findRoot(binder, "manuscript").id;
  for (const { id, content } of lost.toSorted((a, b) => (a.id < b.id ? -1 : 1))) {
    binder = createNode(binder, { id, kind: "text", title: "", parentId }, now).binder;
    binder = withAutoTitle(binder, id, content, now);
  }
  return { ...manifest, binder };
}
