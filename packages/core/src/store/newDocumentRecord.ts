import { createMeta } from "../record/entityMeta";
import type { SceneContent } from "../scene/sceneContent";
import type { DocumentRecord } from "./records";

/** The first text of a scene, not saved yet. It has the id of the scene's node. */
export function newDocumentRecord(nodeId: string, content: SceneContent, now = new Date()): DocumentRecord {
  return { ...createMeta(now, nodeId), rev: 0, nodeId, content };
}
