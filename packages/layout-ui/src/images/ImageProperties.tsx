import type { LayoutBundle, LayoutFrame } from "@marlevo/core";
import {
  CropIcon,
  FillPageIcon,
  IconButton,
  KeepRatioIcon,
  LayerDownIcon,
  LayerUpIcon,
  Select,
  SpreadImageIcon,
  WholeImageIcon,
} from "@marlevo/kit";
import {
  fillPage,
  type ImageSize,
  isFullCrop,
  keepProportions,
  moveFrameLayer,
  relateToText,
  splitSpreadImage,
  spreadPair,
} from "@marlevo/layout-engine";
import type { ReactNode } from "react";
import type { ChangeLayout, ChosenFrame, Frames } from "../frames/useFrames";
import { useLabels } from "../workspace/labels";
import { showWholeImage, TEXT_RELATIONS, textRelationOf } from "./imageEdits";
import type { LayoutImages } from "./layoutImages";

interface ImagePropertiesProps {
  readonly bundle: LayoutBundle;
  readonly chosen: ChosenFrame;
  readonly frames: Frames;
  readonly images: LayoutImages;
  readonly inMaster: boolean;
  readonly onChange: ChangeLayout;
}

/** What can be done with the chosen picture. */
export function ImageProperties({ bundle, chosen, frames, images, inMaster, onChange }: ImagePropertiesProps) {
  const labels = useLabels();
  const { frame, page, origin } = chosen;
  const isCropping = frames.opened === "picture";

  /** A picture that can't be read has no size, and its frame says that it is missing. */
  async function withSize(act: (size: ImageSize) => void): Promise<void> {
    const size = frame.imageAssetId && (await images.sizeOf(frame.imageAssetId));
    if (size) act(size);
  }
  const changeWithSize = (patch: (size: ImageSize) => Partial<LayoutFrame>) =>
    void withSize((size) => frames.change(patch(size)));
  const moveLayer = (to: "up" | "down") => onChange((before) => moveFrameLayer(before, page, frame.id, to));

  const relations = {
    over: labels.imageTextOver,
    behind: labels.imageTextBehind,
    around: labels.imageTextAround,
    jump: labels.imageTextJump,
  };
  const hasLayers = !inMaster && origin === "page";
  return (
    <>
      <WordButton
        icon={<CropIcon />}
        label={labels.imageCrop}
        pressed={isCropping}
        onClick={() => frames.open(isCropping ? null : "picture")}
      />
      <WordButton
        icon={<WholeImageIcon />}
        label={labels.imageCropReset}
        disabled={isFullCrop(frame.imageCrop)}
        onClick={() => frames.change(showWholeImage(frame))}
      />
      <WordButton
        icon={<KeepRatioIcon />}
        label={labels.imageKeepRatio}
        onClick={() => changeWithSize((size) => keepProportions(frame, size))}
      />
      <IconButton
        icon={<FillPageIcon />}
        label={labels.imageFill}
        hint={labels.imageFillHint}
        disabled={inMaster}
        onClick={() => changeWithSize((size) => fillPage(bundle, page, frame, size))}
      />
      <IconButton
        icon={<SpreadImageIcon />}
        label={labels.imageSpread}
        hint={labels.imageSpreadHint}
        disabled={inMaster || !spreadPair(bundle, page)}
        onClick={() =>
          void withSize((image) =>
            onChange((before) => splitSpreadImage(before, { page, frameId: frame.id, image }) ?? before),
          )
        }
      />
      <Select
        quiet
        label={labels.imageText}
        title={labels.imageText}
        disabled={inMaster}
        value={textRelationOf(frame)}
        options={Object.entries(relations).map(([value, text]) => ({ value, text }))}
        onChange={(relation) =>
          onChange((before) =>
            relateToText(before, page, frame.id, TEXT_RELATIONS[relation as keyof typeof TEXT_RELATIONS]),
          )
        }
      />
      <IconButton icon={<LayerUpIcon />} label={labels.layerUp} disabled={!hasLayers} onClick={() => moveLayer("up")} />
      <IconButton
        icon={<LayerDownIcon />}
        label={labels.layerDown}
        disabled={!hasLayers}
        onClick={() => moveLayer("down")}
      />
    </>
  );
}

interface WordButtonProps {
  readonly icon: ReactNode;
  readonly label: string;
  readonly pressed?: boolean;
  readonly disabled?: boolean;
  readonly onClick: () => void;
}

/** Its name where there is room for it, else its icon. */
function WordButton({ label, ...rest }: WordButtonProps) {
  return (
    <IconButton {...rest} label={label} hint={label}>
      <span className="mlv-frame-props__words">{label}</span>
    </IconButton>
  );
}
