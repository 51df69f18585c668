import { type BinderNode, createMeta, findRoot, LocalFolderStore } from "@marlevo/core";
import { NodeFileSystem } from "../src/main/files/nodeFileSystem";

/** Makes a project with so many scenes side by side in its manuscript, and characters in its Bible. They have no texts. */
export async function plantScenes(
  path: string,
  count: number,
  info: Partial<BinderNode>,
  characters = 0,
): Promise<void> {
  const { store, manifest } = await LocalFolderStore.create(new NodeFileSystem(), path, { title: "Saga" });
  const [manuscript, bible] = (["manuscript", "bible"] as const).map((role) => findRoot(manifest.binder, role).id);
  const scenes = Array.from({ length: count + characters }, (_, i): BinderNode => {
    const place = i < count ? { parentId: manuscript ?? "" } : { parentId: bible ?? "", loreKind: "character" };
    return { ...createMeta(), kind: "text", title: `Escena ${i + 1}`, order: i, words: 0, ...place, ...info };
  });
  await store.saveManifest({ ...manifest, binder: [...manifest.binder, ...scenes] }, manifest.rev);
  await store.close();
}
