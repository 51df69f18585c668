import {
  type AssetIntakeResult,
  type AssetRecord,
  cleanAssetName,
  ImageTooLargeError,
  isFontMime,
  MAX_IMAGE_BYTES,
  normalizeTags,
  reasonOf,
} from "@marlevo/core";
import type { ControllerDeps } from "../project/controllerDeps";
import type { AssetsStore } from "../projectController";
import { createRecords } from "./records";

/** Images and fonts: one folder on the disk, two lists for the screens. */
export function createAssets({ host, get, set, fail, takeBack, notify, showSaveStates, unsaved }: ControllerDeps) {
  const records = createRecords<AssetRecord>({
    kind: "assets",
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
    showSaveStates,
    unsaved,
  });

  function takeIn(pick: () => Promise<AssetIntakeResult | null>): Promise<readonly AssetRecord[]> {
    return records.run(async () => {
      try {
        const { added, failed } = (await pick()) ?? { added: [], failed: [] };
        added.forEach(records.put);
        if (added.length > 0)
          for (const key of ["notice.imagesFailed", "notice.assetSaveFailed"] as const) takeBack(key);
        const [first] = failed;
        if (first) {
          notify("warning", "notice.imagesFailed", { count: failed.length, name: first.name, message: first.reason });
        }
        return added;
      } catch (error) {
        fail("notice.assetSaveFailed", error);
        return [];
      }
    });
  }

  /** One after the other, so that never more than one of them is in the window's memory. */
  async function readIn(files: readonly File[]): Promise<AssetIntakeResult> {
    const added: AssetRecord[] = [];
    const failed: AssetIntakeResult["failed"][number][] = [];
    for (const file of files) {
      try {
        if (file.size > MAX_IMAGE_BYTES) throw new ImageTooLargeError(file.name, file.size);
        added.push(await host.addImageBytes(file.name, new Uint8Array(await file.arrayBuffer())));
      } catch (error) {
        failed.push({ name: file.name, reason: reasonOf(error) });
      }
    }
    return { added, failed };
  }

  const operations: AssetsStore = {
    addFromDialog: () => takeIn(host.addImages),
    addFontsFromDialog: () => takeIn(host.addFonts),
    addFiles: (files) => takeIn(() => readIn(files)),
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
