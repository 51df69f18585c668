/*
 * Shows the fields for one placed image and keeps no state of its own: each edit goes out through
 * onChange as a patch. Numbers pass through Measure, which clamps what is typed to min and max
 * first. The fit button has to load the picture's size from the host, so its patch comes some time
 * after the press.
 */
import { fitImageBox, type MapImage, type MapImagePatch } from "@marlevo/core";
import { Button } from "@marlevo/kit";
import { loadImageSize } from "../../../components/images/loadImageSize";
import { t } from "../../../i18n/t";
import { useController } from "../../../state/useProject";
import { StoredText } from "../../lore/boards/editor/StoredText";
import { Measure } from "./Measure";

interface PlacedImageDetailsProps {
  readonly image: MapImage;
  /** Changes under one key are one step back. */
  readonly onChange: (patch: MapImagePatch, key?: string) => void;
}

/** What can be said about a picture on a map or a plan. */
export function PlacedImageDetails({ image, onChange }: PlacedImageDetailsProps) {
  const { host } = useController();
  const { id, assetId, name, width, height, angle, opacity } = image;

  async function fit(): Promise<void> {
    const size = await loadImageSize(host, assetId);
    // The ratio is width over height: 800 by 400 pixels give 2. Without a size the image stays as
    // it is.
    if (size) onChange(fitImageBox(width, size.width / size.height));
  }

  // The keys hold the image's id and a letter for the field, so width and height, or two images,
  // never share one step back. Opacity stops at 0.05, which keeps the picture from vanishing.
  return (
    <>
      <StoredText label={t("boards.sketch.name")} value={name} onSave={(typed) => onChange({ name: typed })} />
      <Measure
        label={t("boards.images.width")}
        {...{ value: width, min: 4, max: 2000, step: 2 }}
        onChange={(value) => onChange({ width: value }, `img-w-${id}`)}
      />
      <Measure
        label={t("boards.images.height")}
        {...{ value: height, min: 4, max: 2000, step: 2 }}
        onChange={(value) => onChange({ height: value }, `img-h-${id}`)}
      />
      <Button onClick={() => void fit()}>{t("boards.images.fit")}</Button>
      <Measure
        label={t("boards.images.angle")}
        unit="°"
        {...{ value: angle, min: 0, max: 359, step: 1 }}
        onChange={(value) => onChange({ angle: value }, `img-a-${id}`)}
      />
      <Measure
        label={t("boards.images.opacity")}
        {...{ value: opacity, min: 0.05, max: 1, step: 0.05 }}
        onChange={(value) => onChange({ opacity: value }, `img-o-${id}`)}
      />
    </>
  );
}
