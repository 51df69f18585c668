import { loadImageSize } from "../../../components/images/loadImageSize";
import { useController } from "../../../state/useProject";

/** A picture of the project that is ready to be placed. */
export interface ImageToPlace {
  readonly assetId: string;
  readonly name: string;
  /** Its width divided by its height. */
  readonly aspect: number;
}

/** A picture can be placed at once, as a square until its proportions are known. */
export function usePickImage(
  setImage: (change: (now: ImageToPlace | null) => ImageToPlace | null) => void,
): (assetId: string) => void {
  const { host, store } = useController();
  return (assetId) => {
    // Asked only now: it may have been added a moment ago.
    const name = store.getState().assets.find(({ id }) => id === assetId)?.name ?? "";
    setImage(() => ({ assetId, name, aspect: 1 }));
    void loadImageSize(host, assetId).then((size) => {
      if (!size) return;
      const aspect = size.width / size.height;
      setImage((now) => (now?.assetId === assetId ? { ...now, aspect } : now)); // or the author picked another one
    });
  };
}
