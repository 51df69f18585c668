import { replaceTopLevelNodes, topLevelNodes } from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import { loadScene } from "./loadScene";
import type { SceneTexts } from "./sceneTexts";

type Operations = Pick<ProjectController, "loadSceneNodes" | "saveSceneNodes">;

const SNAPSHOT_EVERY_MS = 600_000;

/** Stretches of scenes as the author edits them on the pages of the book. */
export function createStoryText({ host, fail }: ControllerDeps, texts: SceneTexts): Operations {
  const snapshotTimes = new Map<string, number>();

  /** One version for a run of edits: each of them saves a few lines. */
  async function keepVersion(nodeId: string): Promise<void> {
    const now = Date.now();
    if (now - (snapshotTimes.get(nodeId) ?? 0) <= SNAPSHOT_EVERY_MS) return;
    await host.createSnapshot(nodeId, "Antes de editar desde Maquetar");
    snapshotTimes.set(nodeId, now);
  }

  return {
    async loadSceneNodes(nodeId, from, to) {
      try {
        await texts.saveScene(nodeId);
        const nodes = topLevelNodes((await loadScene(host, nodeId)).content, from, to);
        return nodes.length > 0 ? nodes : null;
      } catch {
        return null; // the layout then offers no text to edit
      }
    },
    async saveSceneNodes(nodeId, from, to, nodes) {
      try {
        const saved = await texts.rewrite(nodeId, async ({ content }) => {
          const changed = replaceTopLevelNodes(content, from, to, nodes);
          if (changed) await keepVersion(nodeId);
          return changed;
        });
        return saved !== null;
      } catch (error) {
        fail("notice.storySaveFailed", error);
        return false;
      }
    },
  };
}
