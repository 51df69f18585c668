import { type DocumentRecord, migrateContent } from "@marlevo/core";
import type { ProjectController } from "../projectController";
import type { ControllerDeps } from "./controllerDeps";
import { isNamed } from "./failure";
import { loadReplaced } from "./loadScene";
import type { SceneTexts } from "./sceneTexts";

type Operations = Pick<ProjectController, "snapshotNow" | "restoreVersion" | "restoreSceneFromCopy">;

/** Kept versions of a scene, and the way back to them. Today's text is always kept first. */
export function createVersions({ host, get, fail, takeBack, notify }: ControllerDeps, texts: SceneTexts): Operations {
  async function restore(
    nodeId: string,
    version: DocumentRecord,
    label: string,
    today = texts.current(nodeId),
  ): Promise<boolean> {
    const shown = get().editing;
    try {
      const restored = await texts.changeScenes(
        [nodeId],
        async ([record]) => {
          if (record && record.rev > 0) await host.createSnapshot(nodeId, label); // else its file is what is being rescued
          const { editing } = get();
          // Joined with another computer's words meanwhile, what was typed since can't be told apart. All of it is kept above.
          const isJoined = editing?.nodeId === nodeId && editing.loadKey !== shown?.loadKey;
          return {
            texts: new Map([[nodeId, migrateContent(version.content)]]),
            ...(today && !isJoined && { replaced: today }),
          };
        },
        loadReplaced,
      );
      takeBack("notice.restoreFailed");
      return restored !== null;
    } catch (error) {
      fail("notice.restoreFailed", error);
      return false;
    }
  }

  return {
    async snapshotNow(nodeId, label = "") {
      if (["failed", "elsewhere", "outdated"].includes(get().loading)) notify("error", "notice.loadFailed"); // there is no text to keep
      if (get().editing?.nodeId !== nodeId) return null;
      try {
        await texts.saveScene(nodeId);
        const snapshot = await host.createSnapshot(nodeId, label);
        takeBack("notice.snapshotFailed");
        return snapshot;
      } catch (error) {
        if (isNamed(error, "NotFoundError")) notify("info", "notice.nothingToKeep");
        else fail("notice.snapshotFailed", error);
        return null;
      }
    },
    async restoreVersion(nodeId, version, label, today) {
      const open = get().editing?.nodeId ?? nodeId; // a scene that cannot be read is not open, and needs it most
      return open === nodeId && restore(nodeId, version, label, today);
    },
    restoreSceneFromCopy: (nodeId, copy) => restore(nodeId, copy, "Antes de restaurar desde una copia de seguridad"),
  };
}
