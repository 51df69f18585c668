import { useEffect, useRef, useState } from "react";
import { useController } from "../../state/useProject";
import { showPicture } from "./showPicture";

const NONE: ReadonlyMap<string, string> = new Map();

/**
 * Addresses under which the page can show pictures of the project. Each is in memory only while it is asked for.
 * One that can't be read is missing, and is tried again with the next.
 */
export function useAssetUrls(ids: readonly string[], size: "whole" | "small" = "whole"): ReadonlyMap<string, string> {
  const { loadImage, loadPreview } = useController().host;
  const load = size === "whole" ? loadImage : loadPreview;
  const [urls, setUrls] = useState(NONE);
  const shown = useRef(new Map<string, () => void>()).current;
  const wanted = [...new Set(ids)].sort().join();

  useEffect(() => {
    const now = new Set(wanted.split(",").filter(Boolean));
    const gone = [...shown.keys()].filter((id) => !now.has(id));
    for (const id of gone) {
      shown.get(id)?.();
      shown.delete(id);
    }
    if (gone.length > 0) setUrls((before) => new Map([...before].filter(([id]) => now.has(id))));
    for (const id of now) {
      if (shown.has(id)) continue;
      const hide = showPicture(
        () => load(id),
        (url) => (url ? setUrls((before) => new Map(before).set(id, url)) : shown.delete(id)),
      );
      shown.set(id, hide);
    }
  }, [wanted, load, shown]);

  useEffect(
    () => () => {
      for (const hide of shown.values()) hide();
      shown.clear();
    },
    [shown],
  );
  return urls;
}
