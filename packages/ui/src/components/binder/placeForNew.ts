import { type Binder, type BinderNode, childrenOf, isDeleted } from "@marlevo/core";

/**
 * The folder for a new scene or folder when the author is at the row of a folder; undefined leaves it to the open scene.
 * Chapters follow one another: a new folder goes into a section or a part, but beside a folder that holds none.
 */
export function placeForNew(binder: Binder, kind: BinderNode["kind"], rowId: string | undefined): string | undefined {
  const folder = binder.find(({ id }) => id === rowId);
  if (folder?.kind !== "folder" || folder.role === "trash" || isDeleted(folder)) return undefined;
  const isInside = kind === "text" || folder.parentId === null || childrenOf(binder, folder.id).some(isFolder);
  return isInside ? folder.id : (folder.parentId ?? undefined);
}

function isFolder({ kind }: BinderNode): boolean {
  return kind === "folder";
}
