import { type DocumentRecord, EMPTY_DOCUMENT, newDocumentRecord, type ReplaceResult, reasonOf } from "@marlevo/core";
import type { ControllerDeps } from "./controllerDeps";
import type { SceneTexts } from "./sceneTexts";
import { createSerialQueue } from "./serialQueue";

/** Has the text of one scene changed on the disk. */
type ChangeScene = (nodeId: string) => Promise<ReplaceResult>;

/** Changes throughout the book, scene by scene: what the author writes meanwhile is saved between two of them. */
export function createBookChanges({ get }: ControllerDeps, texts: SceneTexts) {
  const queue = createSerialQueue();

  /** The open scene comes first, or the author would see an old text for as long as the others take. One that fails stops no other. */
  function changeBook(nodeIds: readonly string[], change: ChangeScene): Promise<ReplaceResult> {
    return queue.run(async () => {
      const results = new Map<string, ReplaceResult>();
      while (results.size < nodeIds.length) {
        const left = nodeIds.filter((id) => !results.has(id));
        const id = left.find((each) => each === get().editing?.nodeId) ?? left[0];
        if (id === undefined) break;
        results.set(id, await changeOne(id, change));
      }
      const inOrder = nodeIds.flatMap((id) => results.get(id) ?? []);
      return {
        total: inOrder.reduce((sum, { total }) => sum + total, 0),
        changed: inOrder.flatMap(({ changed }) => changed),
        skipped: inOrder.flatMap(({ skipped }) => skipped),
      };
    });
  }

  async function changeOne(nodeId: string, change: ChangeScene): Promise<ReplaceResult> {
    let result: ReplaceResult = { total: 0, changed: [], skipped: [] };
    try {
      const changeOnDisk = async () => {
        result = await change(nodeId);
        return result.changed.length > 0 ? { texts: new Map([[nodeId, null]]) } : null;
      };
      await texts.changeScenes([nodeId], changeOnDisk, unread);
    } catch (error) {
      if (result.changed.length > 0) return result; // it was only not read again
      const title = get().manifest?.binder.find(({ id }) => id === nodeId)?.title ?? "";
      return { ...result, skipped: [{ nodeId, title, reason: reasonOf(error) }] };
    }
    return result;
  }

  return { changeBook, saveAll: () => queue.run(async () => {}), isSaved: queue.isIdle };
}

/** `change` reads the text by itself, and a second time would make a long book wait. */
async function unread(_host: unknown, nodeId: string): Promise<DocumentRecord> {
  return newDocumentRecord(nodeId, EMPTY_DOCUMENT);
}

export type BookChanges = ReturnType<typeof createBookChanges>;
