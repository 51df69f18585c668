import {
  type AssetIntakeResult,
  type AssetRecord,
  cleanAssetName,
  isFontMime,
  normalizeTags,
  reasonOf,
} from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import type { AssetsStore } from "../projectController";
import { createRecords } from "./records";

/** Images and fonts: one folder on the disk, two lists for the screens. */
export function createAssets({ host, get, set, fail, notify }: ControllerDeps) {
  const records = createRecords<AssetRecord>({
    get: () => [...get().assets, ...get().fonts],
    set: (all) =>
      set({
        assets: all.filter(({ mime }) => !isFontMime(mime)),
        fonts: all.filter(({ mime }) => isFontMime(mime)),
      }),
    list: host.listAssets,
    save: host.saveAsset,
    tellLoadFailed: (error) => fail("notice.assetLoadFailed", error),
    tellSaveFailed: (error) => fail("notice.assetSaveFailed", error),
  });

  function takeIn(pick: () => Promise<AssetIntakeResult | null>): Promise<readonly AssetRecord[]> {
    return records.run(async () => {
      try {
        const { added, failed } = (await pick()) ?? { added: [], failed: [] };
        added.forEach(records.put);
        if (failed[0]) tellRefused(failed.length, failed[0].name, failed[0].reason);
        return added;
      } catch (error) {
        fail("notice.assetSaveFailed", error);
        return [];
      }
    });
  }

  function tellRefused(count: number, name: string, message: string): void {
    notify("warning", "notice.imagesFailed", { count, name, message });
  }

  const operations: AssetsStore = {
    addFromDialog: () => takeIn(host.addImages),
    addFontsFromDialog: () => takeIn(host.addFonts),
    addBytes: (name, bytes) =>
      records.run(async () => {
        try {
          const added = await host.addImageBytes(name, bytes);
          records.put(added);
          return added;
        } catch (error) {
          tellRefused(1, name, reasonOf(error));
          return null;
        }
      }),
    rename: (id, typed) =>
      records.change(id, (asset) => {
        const name = cleanAssetName(typed);
        return name === "" || name === asset.name ? asset : { ...asset, name };
      }),
    setTags: (id, typed) =>
      records.change(id, (asset) => {
        const tags = normalizeTags(typed);
        const isSameList = tags.length === (asset.tags ?? []).length && tags.every((tag, i) => tag === asset.tags?.[i]);
        return isSameList ? asset : { ...asset, tags: tags.length > 0 ? tags : undefined };
      }),
    async remove(id) {
      await records.remove(id);
    },
  };
  return { operations, records };
}
