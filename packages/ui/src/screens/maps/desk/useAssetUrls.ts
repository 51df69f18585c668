import { useEffect, useRef, useState } from "react";
import { useController } from "../../../state/useProject";

const NONE: ReadonlyMap<string, string> = new Map();

/**
 * Addresses under which the page can draw images of the project. Each is loaded once, however often it stands on a map,
 * and stays for as long as the editor is open. One that can't be read is missing, and is asked for again with the next.
 */
export function useAssetUrls(ids: readonly string[]): ReadonlyMap<string, string> {
  const { loadImage } = useController().host;
  const [urls, setUrls] = useState(NONE);
  const asked = useRef(new Set<string>()).current;
  const made = useRef<string[]>([]);
  const wanted = [...new Set(ids)].sort().join();

  useEffect(() => {
    for (const id of wanted.split(",").filter(Boolean)) {
      if (asked.has(id)) continue;
      asked.add(id);
      loadImage(id).then(
        ({ mime, bytes }) => {
          const url = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mime }));
          made.current.push(url);
          setUrls((before) => new Map([...before, [id, url]]));
        },
        () => asked.delete(id),
      );
    }
  }, [wanted, asked, loadImage]);

  useEffect(
    () => () => {
      for (const url of made.current) URL.revokeObjectURL(url);
      made.current = [];
      asked.clear();
    },
    [asked],
  );
  return urls;
}
