import type { Binder, BinderNode } from "../binder/binderNode";
import { ORDER_STEP } from "../binder/order";
import { createMeta, isDeleted } from "../record/entityMeta";
import { joinPath } from "../store/joinPath";
import { cleanTitle, type ImportedScene, titleOfFile } from "./importedScenes";
import type { ImportProvenance } from "./importReport";
import type { ImportFileEntry, ImportScan } from "./importScan";

interface ImportOutlineOptions {
  readonly scan: Pick<ImportScan, "rootPath" | "rootName">;
  readonly targetId: string;
  /** Whether all of it lies in a folder named after the chosen one. */
  readonly isWrapped: boolean;
  readonly now: () => Date;
}

/**
 * The outline while an import adds to it, perhaps a hundred thousand scenes: it grows in place, and nothing is ever searched for in it.
 * What an earlier import made is known by where it came from.
 */
export function createImportOutline(binder: Binder, { scan, targetId, isWrapped, now }: ImportOutlineOptions) {
  const nodes: BinderNode[] = [];
  const bySource = new Map<string, BinderNode>();
  const lastOrders = new Map<string | null, number>();
  for (const node of binder) take(node);

  function take(node: BinderNode): void {
    nodes.push(node);
    if (node.source) bySource.set(sourceKey(node, node.source), node);
    lastOrders.set(node.parentId, Math.max(lastOrders.get(node.parentId) ?? 0, node.order));
  }

  /** Behind all that its folder holds, also in the trash. */
  function add({ id, kind, title, parentId, source, ...rest }: NewNode): string {
    const order = (lastOrders.get(parentId) ?? 0) + ORDER_STEP;
    const node: BinderNode = { ...createMeta(now(), id), kind, title, parentId, order, ...rest, source };
    take(node);
    return node.id;
  }

  /** The binder's folder for one below the chosen folder, wherever the author has moved it. A missing one is made. */
  function folderFor(names: readonly string[]): string {
    const name = names.at(-1);
    if (name === undefined && !isWrapped) return targetId;
    const path = joinPath(scan.rootPath, ...names);
    const known = bySource.get(`folder ${path}`);
    if (known && !isDeleted(known)) return known.id;
    const parentId = name === undefined ? targetId : folderFor(names.slice(0, -1));
    const title = cleanTitle(name ?? scan.rootName, "Carpeta");
    return add({ kind: "folder", title, parentId, source: { path, importedAt: now().toISOString() } });
  }

  return {
    /** As it stands now. The outline grows on, and a binder never changes. */
    toBinder: (): Binder => [...nodes],

    /** What an earlier import made of this file. It may be in the trash by now. */
    importedFrom: (path: string) => bySource.get(`split ${path}`) ?? bySource.get(`text ${path}`),

    /** Several scenes of one file get a folder of their own. */
    addScenes(file: ImportFileEntry, hash: string, scenes: readonly ImportedScene[]): void {
      const { path, size, mtimeMs, relativePath } = file;
      const origin = { path, hash, size, mtimeMs, importedAt: now().toISOString() };
      const folderId = folderFor(relativePath.split("/").slice(0, -1));
      const isSplit = scenes.length > 1;
      const parentId = isSplit
        ? add({ kind: "folder", title: titleOfFile(file), parentId: folderId, source: { ...origin, split: true } })
        : folderId;
      for (const [section, { content: _, ...scene }] of scenes.entries()) {
        add({ kind: "text", parentId, source: isSplit ? { ...origin, section } : origin, ...scene });
      }
    },
  };
}

type NewNode = Pick<BinderNode, "kind" | "title" | "words" | "loreKind"> & {
  readonly id?: string;
  readonly parentId: string;
  readonly source: ImportProvenance;
};

function sourceKey({ kind }: BinderNode, { path, split, section }: ImportProvenance): string {
  if (split) return `split ${path}`;
  return section === undefined ? `${kind} ${path}` : `section ${section} ${path}`;
}
