import { useEffect, useState } from "react";
import { useController } from "../../state/useProject";

/** An address under which the page can show an image of the project. null while it loads, or when it cannot be read. */
export function useImageUrl(id: string | null): string | null {
  const { loadImage } = useController().host;
  const [loaded, setLoaded] = useState<{ readonly id: string; readonly url: string } | null>(null);

  useEffect(() => {
    if (id === null) return;
    let isWanted = true;
    let url = "";
    loadImage(id).then(
      ({ mime, bytes }) => {
        if (!isWanted) return;
        url = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: mime }));
        setLoaded({ id, url });
      },
      () => {}, // its empty place says enough
    );
    return () => {
      isWanted = false;
      URL.revokeObjectURL(url); // or every picture ever shown would stay in memory
      setLoaded(null);
    };
  }, [id, loadImage]);

  return loaded?.id === id ? loaded.url : null;
}
