import {
  type Binder,
  createNode,
  type DocumentRecord,
  idOfCopy,
  isDeleted,
  missingBlocks,
  nameBeside,
  newId,
  openFolderOf,
  type SceneContent,
  toFileText,
  withWords,
  wordsOfContent,
} from "@marlevo/core";
import type { ControllerDeps } from "./controllerDeps";
import { loadScene } from "./loadScene";
import { type ManifestSaves, withBinder } from "./manifestSaves";

/** Puts into the copy what the author has written and the scene on the disk does not have. Called again, it renews that. */
export type KeepBeside = (written: SceneContent, onDisk: SceneContent) => Promise<void>;

/**
 * A text that could not be saved into its scene stands beside it. Whoever writes in one scene on two devices meets a conflict
 * at each pause, so what follows the first one is gathered in the same copy.
 */
export function createConflictCopies({ host, get }: ControllerDeps, manifest: ManifestSaves) {
  const copyIds = new Map<string, string>();

  /** A shared drive may put the text saved last beside the scene, and another computer make the same copy of it now. */
  async function copyOf(saved: DocumentRecord): Promise<KeepBeside> {
    const sceneId = saved.nodeId;
    const { manifest: current, editing } = get();
    const isTaken = (id: string) =>
      editing?.nodeId === id || current?.binder.some((node) => node.id === id && isDeleted(node));
    const ids = [copyIds.get(sceneId) ?? [], idOfCopy(sceneId, toFileText(saved))].flat();
    const earlier = await loadScene(host, ids.find((id) => !isTaken(id)) ?? newId());
    let copy = earlier;
    return async (written, onDisk) => {
      const content = earlier.rev > 0 ? withMissing(earlier.content, missingBlocks(onDisk, written)) : written;
      copy = await host.saveDocument({ ...copy, content }, copy.rev);
      copyIds.set(sceneId, copy.id);
      const words = wordsOfContent(content);
      if (get().manifest?.binder.some(({ id }) => id === copy.id)) {
        manifest.changeLater((latest) => withBinder(latest, withWords(latest.binder, copy.id, words)));
      } else manifest.changeBinder((binder) => withWords(withCopy(binder, sceneId, copy.id), copy.id, words));
    };
  }

  return { copyOf, reset: () => copyIds.clear() };
}

/** Another computer, or a shared drive, may have brought some of them there already. */
function withMissing(text: SceneContent, blocks: SceneContent["content"]): SceneContent {
  return { ...text, content: [...text.content, ...missingBlocks(text, { ...text, content: blocks })] };
}

function withCopy(binder: Binder, sceneId: string, id: string): Binder {
  const scene = binder.find((node) => node.id === sceneId);
  const title = nameBeside(scene?.title ?? "");
  return createNode(binder, { id, kind: "text", title, parentId: openFolderOf(binder, sceneId).id }).binder;
}
