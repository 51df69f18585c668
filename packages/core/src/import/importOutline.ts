import type { Binder, BinderNode } from "../binder/binderNode";
import { ORDER_STEP } from "../binder/order";
import { createMeta, isDeleted, touch } from "../record/entityMeta";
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

  /** The chapter of a file whose import ended before it stood in the outline. The gathering of unknown scenes gave it a place. */
  function foundScene(source: ImportProvenance): BinderNode | undefined {
    const found = source.section === undefined ? undefined : bySource.get(sourceKey({ kind: "text" }, source));
    return found?.source?.hash === source.hash ? found : undefined;
  }

  function move(node: BinderNode, parentId: string): void {
    const order = (lastOrders.get(parentId) ?? 0) + ORDER_STEP;
    nodes.splice(nodes.indexOf(node), 1);
    take(touch({ ...node, parentId, order }, now()));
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

    foundScene,

    /** Several scenes of one file get a folder of their own. */
    addScenes(file: ImportFileEntry, scenes: readonly SceneWithSource[]): void {
      const folderId = folderFor(file.relativePath.split("/").slice(0, -1));
      const [first] = scenes;
      if (first?.source.section === undefined) {
        for (const { content: _, ...scene } of scenes) add({ kind: "text", parentId: folderId, ...scene });
        return;
      }
      const { section: _, ...origin } = first.source;
      const source = { ...origin, split: true } as const;
      const parentId = add({ kind: "folder", title: titleOfFile(file), parentId: folderId, source });
      for (const { content: _, ...scene } of scenes) {
        const found = foundScene(scene.source);
        if (found) move(found, parentId);
        else add({ kind: "text", parentId, ...scene });
      }
    },
  };
}

export interface SceneWithSource extends ImportedScene {
  readonly source: ImportProvenance;
}

export function withSources(scenes: readonly ImportedScene[], file: ImportProvenance): readonly SceneWithSource[] {
  return scenes.map((scene, section) => ({ ...scene, source: scenes.length > 1 ? { ...file, section } : file }));
}

type NewNode = Pick<BinderNode, "kind" | "title" | "words" | "loreKind"> & {
  readonly id?: string;
  readonly parentId: string;
  readonly source: ImportProvenance;
};

function sourceKey({ kind }: Pick<BinderNode, "kind">, { path, split, section }: ImportProvenance): string {
  if (split) return `split ${path}`;
  return section === undefined ? `${kind} ${path}` : `section ${section} ${path}`;
}
