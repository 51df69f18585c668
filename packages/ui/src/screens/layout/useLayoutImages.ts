import { isDeleted, type LayoutBundle } from "@marlevo/core";
import type { LayoutImages } from "@marlevo/layout-ui";
import { loadImageSize } from "../../components/images/loadImageSize";
import { useAssetUrls } from "../../components/images/useAssetUrls";
import { useController, useProject } from "../../state/useProject";

/** The pictures that a layout shows. */
export function useLayoutImages(bundle: LayoutBundle): LayoutImages {
  const { host, assets } = useController();
  const stored = useProject((state) => state.assets);
  const urls = useAssetUrls(imageIdsOf(bundle));
  return {
    assets: stored.filter((asset) => !isDeleted(asset) && !asset.font),
    urlOf: (id) => urls.get(id) ?? null,
    sizeOf: (id) => loadImageSize(host, id),
    add: assets.addFromDialog,
  };
}

export function imageIdsOf({ pages, masters }: LayoutBundle): readonly string[] {
  const frames = [...pages, ...masters].flatMap((it) => [
    ...it.frames,
    ...("leftFrames" in it ? (it.leftFrames ?? []) : []),
  ]);
  const ids = frames.flatMap(({ kind, imageAssetId }) => (kind === "image" && imageAssetId ? imageAssetId : []));
  return [...new Set(ids)].sort();
}
