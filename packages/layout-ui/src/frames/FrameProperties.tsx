/*
 * Shows the measures of the chosen frame and, by its kind, the tools for its text or those that
 * `renderImage` gives for a picture. The state lives in `frames`: the fields read `frames.chosen`
 * and send one changed property at a time to `frames.change`. During a drag the measures come from
 * `frames.preview` instead, so they move before anything is stored. With nothing chosen, a hint
 * takes the place of the tools.
 */
import { FRAME_ALIGNS, type LayoutBundle } from "@marlevo/core";
import {
  AlignCenterIcon,
  AlignLeftIcon,
  AlignRightIcon,
  Checkbox,
  IconButton,
  Select,
  ToolRule,
  TrashIcon,
} from "@marlevo/kit";
import { livingStyle } from "@marlevo/layout-engine";
import type { ReactNode } from "react";
import { useCell } from "../workspace/cell";
import { useLabels } from "../workspace/labels";
import "./FrameProperties.css";
import { MeasureField } from "../fields/MeasureField";
import type { ChosenFrame, Frames } from "./useFrames";

interface FramePropertiesProps {
  readonly bundle: LayoutBundle;
  readonly frames: Frames;
  /**
   * Hides the note that a frame comes from the master. Nothing else here depends on it.
   */
  readonly inMaster: boolean;
  /** What only a picture has. */
  readonly renderImage: (chosen: ChosenFrame) => ReactNode;
}

/** What the chosen frame is like, in the toolbar. */
export function FrameProperties({ bundle, frames, inMaster, renderImage }: FramePropertiesProps) {
  const labels = useLabels();
  const { chosen } = frames;
  // Past this return `chosen` is set, and the parts below rely on it without asking again.
  if (!chosen) {
    return (
      // biome-ignore lint/a11y/useSemanticElements: tools are no set of fields
      <div role="group" aria-label={labels.frameProps} className="mlv-frame-props">
        <p className="mlv-small mlv-muted mlv-cut" title={labels.hint}>
          {labels.hint}
        </p>
      </div>
    );
  }
  // The frame's id is the key, so choosing another frame makes React build the fields anew. What a
  // field holds in its own state can't carry over to the next frame.
  return (
    // biome-ignore lint/a11y/useSemanticElements: tools are no set of fields
    <div role="group" aria-label={labels.frameProps} className="mlv-frame-props" key={chosen.frame.id}>
      <Measures frames={frames} chosen={chosen} />
      {chosen.frame.kind !== "shape" && <ToolRule />}
      {chosen.frame.kind === "text" && <TextProperties bundle={bundle} frames={frames} chosen={chosen} />}
      {chosen.frame.kind === "image" && renderImage(chosen)}
      <ToolRule />
      <IconButton icon={<TrashIcon />} label={labels.frameDelete} hint="Supr" onClick={frames.remove} />
      {chosen.origin === "master" && !inMaster && (
        <p className="mlv-small mlv-muted mlv-cut" title={labels.frameFromMaster}>
          {labels.frameFromMaster}
        </p>
      )}
    </div>
  );
}

interface ChosenProps {
  readonly frames: Frames;
  readonly chosen: ChosenFrame;
}

/** While the frame is dragged they count along. */
function Measures({ frames, chosen }: ChosenProps) {
  const { frameX, frameY, frameWidth, frameHeight } = useLabels();
  // The preview may belong to another frame, so it is matched by id. Without a match the stored
  // measures show: a frame at x 10 dragged to 20 reads 20, and 10 again if the drag is cancelled.
  const preview = useCell(frames.preview, ({ id }) => id === chosen.frame.id);
  const { x, y, width, height } = preview?.rect ?? chosen.frame;
  return (
    <>
      <MeasureField label={frameX} mm={x} onChange={(mm) => frames.change({ x: mm })} />
      <MeasureField label={frameY} mm={y} onChange={(mm) => frames.change({ y: mm })} />
      <MeasureField label={frameWidth} mm={width} onChange={(mm) => frames.change({ width: mm })} />
      <MeasureField label={frameHeight} mm={height} onChange={(mm) => frames.change({ height: mm })} />
    </>
  );
}

/**
 * The keys must cover `FRAME_ALIGNS`, as those of `alignLabels` must, because both are looked up
 * by its values.
 */
const ALIGN_ICONS = { left: AlignLeftIcon, center: AlignCenterIcon, right: AlignRightIcon };

/**
 * The style shown is the one that `livingStyle` finds for the frame's id, or an empty value if it
 * finds none. Showing it stores nothing: the id in the frame changes only when the author picks a
 * style.
 */
function TextProperties({ bundle, frames, chosen: { frame } }: ChosenProps & { readonly bundle: LayoutBundle }) {
  const labels = useLabels();
  const alignLabels = { left: labels.alignLeft, center: labels.alignCenter, right: labels.alignRight };
  return (
    <>
      <Checkbox
        label={labels.pageNumberFrame}
        checked={Boolean(frame.autoPageNumber)}
        onChange={(autoPageNumber) => frames.change({ autoPageNumber })}
      />
      <Select
        quiet
        label={labels.frameStyle}
        title={labels.frameStyle}
        value={livingStyle(bundle.styles.paragraphStyles, frame.paragraphStyleId)?.id ?? ""}
        options={bundle.styles.paragraphStyles.map(({ id, name }) => ({ value: id, text: name }))}
        onChange={(paragraphStyleId) => frames.change({ paragraphStyleId })}
      />
      {/* biome-ignore lint/a11y/useSemanticElements: tools are no set of fields */}
      <div role="group" aria-label={labels.frameAlign} className="mlv-frame-props__aligns">
        {FRAME_ALIGNS.map((align) => {
          const Icon = ALIGN_ICONS[align];
          return (
            <IconButton
              key={align}
              icon={<Icon />}
              label={alignLabels[align]}
              pressed={frame.align === align}
              onClick={() => frames.change({ align })}
            />
          );
        })}
      </div>
    </>
  );
}
