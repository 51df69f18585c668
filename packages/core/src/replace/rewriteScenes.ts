import type { BinderNode } from "../binder/binderNode";
import { isDeleted } from "../record/entityMeta";
import type { SceneContent } from "../scene/sceneContent";
import { wordsOfContent } from "../scene/wordsOfContent";
import { reasonOf } from "../store/reasonOf";
import type { DocumentRecord, SnapshotRef } from "../store/records";
import { isElsewhere } from "../sync/longScenes";
import type { ReplaceResult } from "./replaceRequest";

/** What changing many scenes needs of the open project. */
export interface ReplacePort {
  loadDocument(id: string): Promise<DocumentRecord>;
  saveDocument(document: DocumentRecord, expectedRev: number): Promise<DocumentRecord>;
  createSnapshot(documentId: string, label: string): Promise<SnapshotRef>;
}

/**
 * Each scene is saved only after a snapshot of its text as it was. One without a change gets neither,
 * and one that fails is left as it is while the others go on.
 */
export async function rewriteScenes(
  port: ReplacePort,
  scenes: readonly BinderNode[],
  label: string,
  edit: (content: SceneContent) => { readonly content: SceneContent; readonly count: number },
): Promise<ReplaceResult> {
  const changed: ReplaceResult["changed"][number][] = [];
  const skipped: ReplaceResult["skipped"][number][] = [];
  for (const node of scenes) {
    const { id: nodeId, title } = node;
    try {
      const document = await port.loadDocument(nodeId);
      refuseOlder(node, document);
      const { content, count } = edit(document.content);
      if (count === 0) continue;
      const { id: snapshotId } = await port.createSnapshot(nodeId, label);
      const saved = await port.saveDocument({ ...document, content }, document.rev);
      changed.push({ nodeId, title, count, words: wordsOfContent(saved.content), rev: saved.rev, snapshotId });
    } catch (error) {
      skipped.push({ nodeId, title, reason: reasonOf(error) });
    }
  }
  return { total: changed.reduce((sum, scene) => sum + scene.count, 0), changed, skipped };
}

/** null for a scene that was never written in, and so has no file. A failure names the scene, for the author to look after it. */
export async function readWritten(
  port: Pick<ReplacePort, "loadDocument">,
  node: BinderNode,
): Promise<SceneContent | null> {
  try {
    const document = await port.loadDocument(node.id).catch((error) => {
      if (error instanceof Error && error.name === "NotFoundError") return null;
      throw error;
    });
    refuseOlder(node, document);
    return !document || isDeleted(document) ? null : document.content;
  } catch (error) {
    throw new Error(`«${node.title}»: ${reasonOf(error)}`, { cause: error });
  }
}

function refuseOlder(node: BinderNode, document: DocumentRecord | null): void {
  if (!isElsewhere(node, document?.rev ?? 0)) return;
  throw new Error(document ? "su último texto está en otro equipo." : "su texto no está en este equipo.");
}
