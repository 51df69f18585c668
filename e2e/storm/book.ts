/*
 * Reads a book from its folder without the app, so that the storm can compare what lies on the
 * disk with what the author was promised. Each call opens a store of its own and leaves out what
 * is marked as deleted, except readSynopses, which takes the raw outline. The texts are put in
 * small letters before wordsIn looks for the numbered words, because a disaster may have changed
 * their case.
 */
import { readFileSync } from "node:fs";
import { join } from "node:path";
import { contentPlainText, type EntityMeta, isDeleted, LocalFolderStore, type ProjectManifest } from "@marlevo/core";
import { NodeFileSystem } from "../../src/main/files/nodeFileSystem";

/**
 * All that the author can find in a book, in small letters: scenes, synopses, and whatever stands beside them. Fails at a
 * picture without its file.
 */
export async function readBook(project: string): Promise<string> {
  const store = storeOf(project);
  const { binder } = await store.getManifest();
  for (const picture of await store.listAssets()) if (!isDeleted(picture)) await store.loadAssetBytes(picture.id);
  const beside = [store.listNotes(), store.listGlossary(), store.listBoards(), store.listLayouts()];
  const records = (await Promise.all<readonly EntityMeta[]>(beside)).flat().filter((record) => !isDeleted(record));
  const synopses = binder.filter((node) => !isDeleted(node)).map(({ synopsis }) => synopsis);
  // Records go in whole as JSON, so a word is found in whichever of their fields it stands.
  return [await readScenes(project), ...synopses, JSON.stringify(records)].join("\n").toLowerCase();
}

export async function readScenes(project: string, isMeant = (_title: string) => true): Promise<string> {
  const store = storeOf(project);
  const { binder } = await store.getManifest();
  const scenes = binder.filter((node) => node.kind === "text" && !isDeleted(node) && isMeant(node.title));
  const texts = scenes.map(({ id }) =>
    store.loadDocument(id).then(
      ({ content }) => contentPlainText(content),
      () => "",
    ),
  );
  return (await Promise.all(texts)).join("\n").toLowerCase();
}

export function readSynopses(project: string): string {
  const { binder }: ProjectManifest = JSON.parse(readFileSync(join(project, "project.json"), "utf8"));
  return binder
    .map(({ synopsis }) => synopsis)
    .join("\n")
    .toLowerCase();
}

/**
 * Expects small letters: "PALABRA7." would not be found. The order and repeated words are kept,
 * which the search for doubles needs.
 */
export function wordsIn(text: string): readonly string[] {
  return text.match(/palabra\d+\./g) ?? [];
}

function storeOf(project: string): LocalFolderStore {
  return new LocalFolderStore(new NodeFileSystem(), project);
}
