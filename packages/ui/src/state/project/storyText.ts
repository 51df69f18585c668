import { isSame, replaceTopLevelNodes, type SceneContent, topLevelNodes } from "@marlevo/core";
import { t } from "../../i18n/t";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import { loadScene } from "./loadScene";
import type { SceneTexts } from "./sceneTexts";

type Operations = Pick<ProjectController, "keepStoryVersion" | "loadSceneNodes" | "saveSceneNodes" | "changeScene">;

const SNAPSHOT_EVERY_MS = 600_000;

/** Scenes as the author edits them on the pages of the book. */
export function createStoryText({ host, fail }: ControllerDeps, texts: SceneTexts): Operations {
  const snapshotTimes = new Map<string, number>();

  async function keepVersion(nodeId: string): Promise<void> {
    const now = Date.now();
    if (now - (snapshotTimes.get(nodeId) ?? 0) <= SNAPSHOT_EVERY_MS) return;
    await host.createSnapshot(nodeId, "Antes de editar desde Maquetar");
    snapshotTimes.set(nodeId, now);
  }

  async function changeScene(nodeId: string, change: (content: SceneContent) => SceneContent): Promise<boolean> {
    try {
      const saved = await texts.rewrite(nodeId, async ({ content }) => {
        const changed = change(content);
        await keepVersion(nodeId);
        return changed;
      });
      return saved !== null;
    } catch (error) {
      fail("notice.storySaveFailed", error);
      return false;
    }
  }

  return {
    changeScene,
    async keepStoryVersion(nodeId) {
      try {
        await keepVersion(nodeId);
      } catch (error) {
        fail("notice.snapshotFailed", error);
      }
    },
    async loadSceneNodes(nodeId, from, to) {
      try {
        await texts.saveScene(nodeId);
        const nodes = topLevelNodes((await loadScene(host, nodeId)).content, from, to);
        return nodes.length > 0 ? nodes : null;
      } catch (error) {
        fail("notice.bookReadFailed", error);
        return null;
      }
    },
    saveSceneNodes(nodeId, from, to, nodes, loaded) {
      return changeScene(nodeId, (content) => {
        // Another device may have written there since. Its words are not written over.
        const isKnown = isSame(topLevelNodes(content, from, to), loaded);
        const changed = isKnown ? replaceTopLevelNodes(content, from, to, nodes) : null;
        if (!changed) throw new Error(t("notice.storyChanged"));
        return changed;
      });
    },
  };
}
