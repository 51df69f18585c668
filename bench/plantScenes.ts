import { type BinderNode, createMeta, findRoot, LocalFolderStore } from "@marlevo/core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";

/** Makes a project with so many scenes side by side in its manuscript. They have no texts. */
export async function plantScenes(path: string, count: number, info: Partial<BinderNode>): Promise<void> {
  const { store, manifest } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Saga" });
  const parentId = findRoot(manifest.binder, "manuscript").id;
  const scenes = Array.from({ length: count }, (_, i): BinderNode => {
    return { ...createMeta(), kind: "text", title: `Escena ${i + 1}`, parentId, order: i, words: 0, ...info };
  });
  await store.saveManifest({ ...manifest, binder: [...manifest.binder, ...scenes] }, manifest.rev);
  await store.close();
}
