import type { MapImage } from "@marlevo/core";
import { memo } from "react";

interface PlacedImageProps {
  readonly image: MapImage;
  /** Missing while it loads, or when it can't be read. */
  readonly url: string | undefined;
}

export const PlacedImage = memo(function PlacedImage({ image, url }: PlacedImageProps) {
  const { id, assetId, x, y, width, height, angle, opacity } = image;
  const box = { x: x - width / 2, y: y - height / 2, width, height };
  return (
    <g data-item={`image:${id}`} transform={angle ? `rotate(${angle} ${x} ${y})` : undefined}>
      <rect {...box} fill="transparent" />
      {/* Also without an address: the exported map finds the picture by its asset. */}
      <image
        {...box}
        href={url}
        data-asset={assetId}
        preserveAspectRatio="none"
        opacity={opacity}
        pointerEvents="none"
      />
    </g>
  );
});
