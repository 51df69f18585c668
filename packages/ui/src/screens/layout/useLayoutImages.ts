import { isDeleted, type LayoutBundle } from "@marlevo/core";
import type { ImageSize } from "@marlevo/layout-engine";
import type { LayoutImages } from "@marlevo/layout-ui";
import { useEffect, useRef, useState } from "react";
import { useController, useProject } from "../../state/useProject";

/** The pictures that a layout shows, for as long as its screen is open. */
export function useLayoutImages(bundle: LayoutBundle): LayoutImages {
  const { host, assets } = useController();
  const { loadImage } = host;
  const stored = useProject((state) => state.assets);
  const [urls, setUrls] = useState<ReadonlyMap<string, string>>(new Map());
  const asked = useRef(new Set<string>()).current;
  const made = useRef<string[]>([]).current;
  const ids = imageIdsOf(bundle).join();

  useEffect(() => {
    for (const id of ids.split(",").filter((it) => it && !asked.has(it))) {
      asked.add(id);
      loadImage(id).then(
        ({ mime, bytes }) => {
          const url = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mime }));
          made.push(url);
          setUrls((before) => new Map(before).set(id, url));
        },
        () => asked.delete(id), // its frame says that the picture is missing; with the next picture it is asked for again
      );
    }
  }, [ids, asked, made, loadImage]);

  useEffect(
    () => () => {
      made.splice(0).forEach(URL.revokeObjectURL);
      asked.clear();
    },
    [made, asked],
  );

  return {
    assets: stored.filter((asset) => !isDeleted(asset) && !asset.font),
    urlOf: (id) => urls.get(id) ?? null,
    async sizeOf(id) {
      try {
        const { mime, bytes } = await loadImage(id);
        return await sizeOfImage(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mime }));
      } catch {
        return null; // its frame says that the picture is missing
      }
    },
    add: assets.addFromDialog,
  };
}

/** Drawings have a size too, though they have no pixels. */
async function sizeOfImage(file: Blob): Promise<ImageSize> {
  const image = new Image();
  image.src = URL.createObjectURL(file);
  try {
    await image.decode();
    return { width: image.naturalWidth, height: image.naturalHeight };
  } finally {
    URL.revokeObjectURL(image.src);
  }
}

export function imageIdsOf({ pages, masters }: LayoutBundle): readonly string[] {
  const frames = [...pages, ...masters].flatMap((it) => [
    ...it.frames,
    ...("leftFrames" in it ? (it.leftFrames ?? []) : []),
  ]);
  const ids = frames.flatMap(({ kind, imageAssetId }) => (kind === "image" && imageAssetId ? imageAssetId : []));
  return [...new Set(ids)].sort();
}
