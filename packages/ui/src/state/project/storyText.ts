import type { SceneContent } from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import type { SceneTexts } from "./sceneTexts";

type Operations = Pick<ProjectController, "keepStoryVersion" | "changeScene">;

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
  };
}
