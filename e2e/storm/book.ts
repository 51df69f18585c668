import { readFileSync } from "node:fs";
import { join } from "node:path";
import { contentPlainText, type EntityMeta, isDeleted, LocalFolderStore, type ProjectManifest } from "@marlevo/core";
import { NodeFileSystem } from "../../src/main/files/nodeFileSystem";

/**
 * All that the author can find in a book, in small letters: scenes, synopses, and whatever stands beside them. A text that lost
 * a conflict repeats the scene that it stands beside. Fails at a picture without its file.
 */
export async function readBook(project: string, { withConflicts = true } = {}): Promise<string> {
  const store = new LocalFolderStore(new NodeFileSystem(), project);
  const { binder } = await store.getManifest();
  const nodes = binder.filter((node) => !isDeleted(node) && (withConflicts || !node.title.includes("en conflicto")));
  const scenes = nodes
    .filter(({ kind }) => kind === "text")
    .map(({ id }) =>
      store.loadDocument(id).then(
        ({ content }) => contentPlainText(content),
        () => "",
      ),
    );
  const beside = [store.listNotes(), store.listGlossary(), store.listBoards(), store.listLayouts()];
  const records = (await Promise.all<readonly EntityMeta[]>(beside)).flat().filter((record) => !isDeleted(record));
  for (const picture of await store.listAssets()) if (!isDeleted(picture)) await store.loadAssetBytes(picture.id);
  const texts = [...nodes.map(({ synopsis }) => synopsis), ...(await Promise.all(scenes)), JSON.stringify(records)];
  return texts.join("\n").toLowerCase();
}

export function readSynopses(project: string): string {
  const { binder }: ProjectManifest = JSON.parse(readFileSync(join(project, "project.json"), "utf8"));
  return binder
    .map(({ synopsis }) => synopsis)
    .join("\n")
    .toLowerCase();
}

export function wordsIn(text: string): readonly string[] {
  return text.match(/palabra\d+\./g) ?? [];
}
