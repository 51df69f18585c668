import type { AssetRecord } from "@marlevo/core";
import "./ImageGrid.css";
import { LoreImage } from "./LoreImage";

export interface ImageGridProps {
  readonly images: readonly AssetRecord[];
  /** What pressing an image does, for those who cannot see it. */
  readonly labelOf: (name: string) => string;
  readonly onChoose: (id: string) => void;
  /** In use already. */
  readonly currentId?: string | null | undefined;
}

/** Small pictures with their names, each a button. */
export function ImageGrid({ images, labelOf, onChoose, currentId }: ImageGridProps) {
  return (
    <ul className="mlv-image-grid">
      {images.map(({ id, name }) => (
        <li key={id}>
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
        </li>
      ))}
    </ul>
  );
}
