import {
  type Binder,
  type BinderNode,
  type DocumentRecord,
  findNode,
  findRoot,
  nameChapters,
  printedScene,
  readWritten,
  sceneWithFileName,
  textNodesInOrder,
} from "@marlevo/core";
import type { ManuscriptSource } from "./manuscriptSource";
import { openingBlocks, writtenOpenings } from "./openingBlocks";
import { openPages } from "./openPages";
import { sceneToBlocks } from "./sceneToBlocks";

interface SceneStore {
  loadDocument(id: string): Promise<DocumentRecord>;
}

/**
 * Reads a book from its scenes, those of the whole manuscript unless a folder is named. A scene that nobody has written in
 * adds nothing; one that can't be read ends the reading and is named, or the book would have holes.
 */
export async function buildManuscriptSource(
  binder: Binder,
  store: SceneStore,
  bookId = findRoot(binder, "manuscript").id,
): Promise<ManuscriptSource> {
  const book = findNode(binder, bookId);
  const scenes = textNodesInOrder(binder, book.id);
  const blocks: ManuscriptSource["blocks"][number][] = [];
  for (let first = 0; first < scenes.length; first += SCENES_AT_ONCE) {
    const next = scenes.slice(first, first + SCENES_AT_ONCE);
    const texts = await Promise.all(next.map((scene) => readWritten(store, scene)));
    for (const [index, { id, title }] of next.entries()) {
      const content = texts[index];
      if (content) blocks.push(...sceneToBlocks(printedScene(content, title), id));
    }
  }
  const sceneNames = Object.fromEntries(scenes.map(({ id, title }) => [id, title]));
  const chapterNames = chapterNamesOf(binder, scenes, blocks);
  return openPages({ schemaVersion: 1, storyId: `story-${book.id}`, sceneNames, chapterNames, blocks });
}

/** A scene of nothing but blank lines counts, too: it may be the blank page behind the title page. */
function chapterNamesOf(binder: Binder, scenes: readonly BinderNode[], blocks: ManuscriptSource["blocks"]) {
  const openings = writtenOpenings(blocks);
  const written = scenes
    .filter(({ id }) => openings.has(id))
    .map((scene) => ({ ...scene, folder: findNode(binder, scene.parentId ?? scene.id) }));
  const isTitled = ({ id }: BinderNode) => openings.get(id)?.type === "chapterTitle";
  const names = nameChapters(written, isTitled);
  const nameless = sceneWithFileName(written, isTitled);
  const chapters = written.flatMap((scene, index) =>
    names[index] && scene !== nameless ? [[scene.id, names[index]]] : [],
  );
  const blank = [...openingBlocks(blocks).keys()].filter((id) => !openings.has(id));
  return Object.fromEntries([...chapters, ...blank.map((id) => [id, findNode(binder, id).title])]);
}

/** A long book is read in a moment, and the author's own saves need not wait behind all of it. */
const SCENES_AT_ONCE = 16;
