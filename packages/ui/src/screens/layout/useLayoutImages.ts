import type { LayoutBundle } from "@marlevo/core";
import { useEffect, useRef, useState } from "react";
import { useController } from "../../state/useProject";

export interface LayoutImages {
  /** The address of a picture of the layout; null until it is there. */
  readonly urlOf: (id: string) => string | null;
}

/** The pictures that a layout shows, for as long as its screen is open. */
export function useLayoutImages(bundle: LayoutBundle): LayoutImages {
  const { loadImage } = useController().host;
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

  return { urlOf: (id) => urls.get(id) ?? null };
}

export function imageIdsOf({ pages, masters }: LayoutBundle): readonly string[] {
  const frames = [...pages, ...masters].flatMap((it) => [
    ...it.frames,
    ...("leftFrames" in it ? (it.leftFrames ?? []) : []),
  ]);
  const ids = frames.flatMap(({ kind, imageAssetId }) => (kind === "image" && imageAssetId ? imageAssetId : []));
  return [...new Set(ids)].sort();
}
