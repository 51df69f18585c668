import { joinContents, type SceneContent } from "@marlevo/core";
import { t } from "../../i18n/t";
import type { ProjectController, StoryPiece } from "../projectController";
import type { Step } from "../records/history";
import type { ControllerDeps } from "./controllerDeps";
import type { SceneTexts } from "./sceneTexts";

type Operations = Pick<ProjectController, "keepStoryVersion" | "changeScene" | "storyStep">;

const SNAPSHOT_EVERY_MS = 600_000;

/** Scenes as the author edits them on the pages of the book. */
export function createStoryText({ host, set, fail, takeBack }: ControllerDeps, texts: SceneTexts): Operations {
  const snapshotTimes = new Map<string, number>();

  async function keepVersion(nodeId: string): Promise<void> {
    const now = Date.now();
    if (now - (snapshotTimes.get(nodeId) ?? 0) <= SNAPSHOT_EVERY_MS) return;
    await host.createSnapshot(nodeId, "Antes de editar desde Maquetar");
    snapshotTimes.set(nodeId, now);
  }

  async function changeScene(
    nodeId: string,
    change: (content: SceneContent) => SceneContent,
    keep: () => Promise<unknown> = () => keepVersion(nodeId),
  ): Promise<boolean> {
    try {
      const saved = await texts.rewrite(nodeId, async ({ content }) => {
        const changed = change(content);
        await keep();
        return changed;
      });
      takeBack("notice.storySaveFailed");
      if (saved) set({ rewritten: { nodeId, content: texts.current(nodeId) ?? saved.content } });
      return saved !== null;
    } catch (error) {
      fail("notice.storySaveFailed", error);
      return false;
    }
  }

  function stepOver({ nodeId, before, after }: StoryPiece, isBack: boolean): Step {
    const keep = isBack ? () => host.createSnapshot(nodeId, "Antes de deshacer en Maquetar") : undefined;
    return () => {
      const change = (content: SceneContent) => {
        const joined = joinContents(after, content, before);
        if (!joined) throw new Error(t("notice.storyChanged"));
        return joined;
      };
      void changeScene(nodeId, change, keep);
      return stepOver({ nodeId, before: after, after: before }, !isBack);
    };
  }

  return {
    changeScene: (nodeId, change) => changeScene(nodeId, change),
    storyStep: (piece) => stepOver(piece, true),
    async keepStoryVersion(nodeId) {
      try {
        await keepVersion(nodeId);
      } catch (error) {
        fail("notice.snapshotFailed", error);
      }
    },
  };
}
