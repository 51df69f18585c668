import type { Binder, BinderNode } from "../binder/binderNode";
import { ORDER_STEP } from "../binder/order";
import { createMeta, isDeleted } from "../record/entityMeta";
import type { ImportProvenance } from "./importReport";

type NewNode = Pick<BinderNode, "kind" | "title" | "words" | "loreKind"> & {
  readonly id?: string;
  readonly parentId: string;
  readonly source: ImportProvenance;
};

/**
 * The outline while an import adds to it, perhaps a hundred thousand nodes: it grows in place, and nothing is ever searched for in it.
 * What an earlier import made is known by where it came from.
 */
export function createImportOutline(binder: Binder, now: () => Date) {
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

  return {
    /** As it stands now. The outline grows on, and a binder never changes. */
    toBinder: (): Binder => [...nodes],
    add,

    /** What an earlier import made of this file. It may be in the trash by now. */
    importedFrom: (path: string) => bySource.get(`split ${path}`) ?? bySource.get(`text ${path}`),

    /** The folder's own node, wherever the author has moved it. */
    folderFrom(path: string): string | null {
      const folder = bySource.get(`folder ${path}`);
      return folder && !isDeleted(folder) ? folder.id : null;
    },
  };
}

export type ImportOutline = ReturnType<typeof createImportOutline>;

function sourceKey({ kind }: BinderNode, { path, split, section }: ImportProvenance): string {
  if (split) return `split ${path}`;
  return section === undefined ? `${kind} ${path}` : `section ${section} ${path}`;
}
