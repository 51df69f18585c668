import { type Binder, type DocumentRecord, findNode, findRoot, isDeleted, textNodesInOrder } from "@marlevo/core";
import type { ManuscriptSource } from "./manuscriptSource";
import { sceneToBlocks } from "./sceneToBlocks";

/** Null stands for a scene that nobody has written yet; any failure ends the reading, or the book would have holes. */
export type LoadScene = (id: string) => Promise<DocumentRecord | null>;

/** Reads a book from its scenes, those of the whole manuscript unless a folder is named. */
export async function buildManuscriptSource(
  binder: Binder,
  loadScene: LoadScene,
  bookId = findRoot(binder, "manuscript").id,
): Promise<ManuscriptSource> {
  const book = findNode(binder, bookId);
  const scenes = textNodesInOrder(binder, book.id);
  const documents: (DocumentRecord | null)[] = [];
  while (documents.length < scenes.length) {
    const next = scenes.slice(documents.length, documents.length + SCENES_AT_ONCE);
    documents.push(...(await Promise.all(next.map(({ id }) => loadScene(id)))));
  }
  const blocks = documents.flatMap((document, index) => {
    const scene = scenes[index];
    return scene && document && !isDeleted(document) ? sceneToBlocks(document.content, scene.id) : [];
  });
  return { schemaVersion: 1, storyId: `story-${book.id}`, blocks };
}

/** A long book is read in a moment, and the author's own saves need not wait behind all of it. */
const SCENES_AT_ONCE = 16;
