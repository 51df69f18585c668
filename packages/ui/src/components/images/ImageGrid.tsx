import type { AssetRecord } from "@marlevo/core";
import { LongList } from "../list/LongList";
import "./ImageGrid.css";
import { LoreImage } from "./LoreImage";

export interface ImageGridProps {
  /** The same array for as long as it says the same. */
  readonly images: readonly AssetRecord[];
  /** What pressing an image does, for those who cannot see it. */
  readonly labelOf: (name: string) => string;
  readonly onChoose: (id: string) => void;
  /** In use already. */
  readonly currentId?: string | null | undefined;
}

/** A picture, and its name below it. */
const TILE_HEIGHT_PX = 158;

/** Small pictures with their names, each a button. */
export function ImageGrid({ images, labelOf, onChoose, currentId }: ImageGridProps) {
  return (
    <LongList className="mlv-image-grid" items={images} rowHeightPx={TILE_HEIGHT_PX} stopId={currentId}>
      {({ id, name }) => (
        <button
          type="button"
          aria-label={labelOf(name)}
          aria-pressed={currentId === undefined ? undefined : id === currentId}
          onClick={() => onChoose(id)}
        >
          <LoreImage id={id} alt="" />
          <span className="mlv-own mlv-cut" title={name}>
            {name}
          </span>
        </button>
      )}
    </LongList>
  );
}
