import {
  type Binder,
  createNode,
  type DocumentRecord,
  findRoot,
  makeLocator,
  withWords,
  wordsOfContent,
} from "@marlevo/core";

/** A text that could not be saved into its scene stands beside it; when that place is in the trash, in the manuscript. */
export function withConflictCopy(binder: Binder, sceneId: string, copy: DocumentRecord): Binder {
  const locate = makeLocator(binder);
  const scene = locate(sceneId)?.node;
  const folder = locate(scene?.parentId ?? "");
  const parent = folder?.alive ? folder.node : findRoot(binder, "manuscript");
  const title = `${scene?.title ?? ""} (copia en conflicto)`;
  const made = createNode(binder, { id: copy.id, kind: "text", title, parentId: parent.id });
  return withWords(made.binder, copy.id, wordsOfContent(copy.content));
}
