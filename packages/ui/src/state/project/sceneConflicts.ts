import { type DocumentRecord, mergeContents, type SceneContent } from "@marlevo/core";
import { createConflictCopies, type KeepBeside } from "./conflictCopy";
import type { ControllerDeps } from "./controllerDeps";
import { isNamed } from "./failure";
import { loadScene } from "./loadScene";
import type { ManifestSaves } from "./manifestSaves";
import { latestOf, type SceneText } from "./sceneText";

/** What both texts became: one that holds them, or that of the disk with the other in a scene beside it. */
interface Settled {
  readonly onDisk: DocumentRecord;
  readonly isKeptBeside: boolean;
}

/** What becomes of a scene that was written here and elsewhere. */
export function createSceneConflicts(deps: ControllerDeps, manifest: ManifestSaves) {
  const { host } = deps;
  const copies = createConflictCopies(deps, manifest);

  /**
   * When both wrote in different places the scene holds both from now on. Otherwise that of the disk stays, and what was typed
   * here becomes a scene beside it. The author types on as before until the next pause, so that no word is torn apart.
   * `onSaved` hears each time that all typed so far is on the disk.
   */
  async function settle(
    text: SceneText,
    found: DocumentRecord,
    pauseMs: number,
    onSaved: () => void,
  ): Promise<Settled> {
    const saved = text.record;
    const { rev, updatedAt } = saved;
    // It was on its way here when the author opened the scene, and was written on top of the text that they saw.
    const isFirst = found.rev > rev && found.updatedAt > updatedAt && found.updatedAt < text.shownAt;
    let base = text.record.content;
    let onDisk = found;
    let keepBeside: KeepBeside | undefined;
    let kept: SceneText["typed"];
    do {
      kept = text.typed;
      const ours = latestOf(text);
      const joined = keepBeside ? null : await join(base, ours, onDisk, isFirst);
      if (joined) [base, onDisk] = [ours, joined];
      else {
        keepBeside ??= await copies.copyOf(saved);
        const { content } = await loadScene(host, text.nodeId); // it may have lost words that were joined a moment ago
        await keepBeside(latestOf(text), content);
      }
      onSaved();
      const leftMs = kept ? kept.at + pauseMs - Date.now() : 0;
      if (leftMs > 0) await new Promise((resolve) => setTimeout(resolve, Math.min(leftMs, pauseMs)));
      if (keepBeside) onDisk = await loadScene(host, text.nodeId);
    } while (kept !== text.typed);
    return { onDisk, isKeptBeside: keepBeside !== undefined };
  }

  /** null when both wrote in the same place. */
  async function join(
    base: SceneContent,
    ours: SceneContent,
    onDisk: DocumentRecord,
    isFirst: boolean,
  ): Promise<DocumentRecord | null> {
    const content = mergeContents(base, ours, onDisk.content, isFirst);
    if (!content) return null;
    try {
      return await host.saveDocument({ ...onDisk, content }, onDisk.rev);
    } catch (error) {
      if (!isNamed(error, "RevisionConflictError")) throw error; // else more was written there meanwhile
      return join(base, ours, await loadScene(host, onDisk.nodeId), isFirst);
    }
  }

  return { settle, reset: copies.reset };
}
