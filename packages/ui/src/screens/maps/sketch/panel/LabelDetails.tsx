/*
 * Edits a text that stands on the map: its words, size, spacing, curve, outline, font, colors and
 * angle. Each control shows a value of the label it is given and sends back a patch with just the
 * field it changes. The patches run through one local setter, which applies them to the label by
 * id. The component keeps no copy of the label, so what it shows follows the map.
 */
import { type LabelPatch, type SketchLabel, updateLabel } from "@marlevo/core";
import { t } from "../../../../i18n/t";
import { StoredText } from "../../../lore/boards/editor/StoredText";
import { Swatches } from "../../desk/Swatches";
import { ValueSlider } from "../../desk/ValueSlider";
import type { SketchSession } from "../sketchSession";
import { FontField } from "./FontField";
import { MARK_COLORS } from "./markColors";

interface LabelDetailsProps {
  readonly session: SketchSession;
  readonly label: SketchLabel;
}

/**
 * The text field takes the focus when the component mounts and selects its content on focus, so
 * typing right after placing or choosing a label replaces the old words. ChosenDetails remounts
 * this for another label, which gives that one the focus in turn.
 */
export function LabelDetails({ session, label }: LabelDetailsProps) {
  const { edit } = session;
  // The id alone is kept for the updates, so they find the label in the map that edit passes in
  // and do not write back the older object from this render.
  const { id } = label;
  // The join key names both the control and the label: "fs" on label "a1" becomes "fs-a1". Two
  // sliders, or the same slider on two labels, thus never share a key. Without a key, undefined is
  // passed on.
  const set = (patch: LabelPatch, key?: string) => edit((map) => updateLabel(map, id, patch), key && `${key}-${id}`);
  return (
    <>
      <StoredText
        autoFocus
        label={t("boards.sketch.labelText")}
        value={label.text}
        onFocus={(event) => event.currentTarget.select()}
        onSave={(text) => set({ text })}
      />
      <ValueSlider
        label={t("boards.sketch.fontSize")}
        {...{ value: label.fontSize, min: 10, max: 400, step: 2 }}
        onChange={(fontSize) => set({ fontSize }, "fs")}
      />
      <ValueSlider
        label={t("boards.sketch.spacing")}
        {...{ value: label.spacing, min: 0, max: 60 }}
        onChange={(spacing) => set({ spacing }, "sp")}
      />
      <ValueSlider
        label={t("boards.sketch.curve")}
        {...{ value: label.curve, min: -100, max: 100, step: 5 }}
        onChange={(curve) => set({ curve }, "curve")}
      />
      <ValueSlider
        label={t("boards.sketch.outline")}
        {...{ value: label.outline, min: 0, max: 40 }}
        onChange={(outline) => set({ outline }, "outline")}
      />
      <Swatches
        hasDefault
        label={t("boards.sketch.outlineColor")}
        colors={MARK_COLORS}
        value={label.outlineColor}
        nameOf={(color) => t("boards.sketch.outlineColorOption", { color })}
        onChange={(outlineColor) => set({ outlineColor })}
      />
      <FontField label={t("boards.sketch.textFont")} value={label.font} onChange={(font) => set({ font }, "font")} />
      <Swatches
        hasDefault
        label={t("boards.sketch.textColor")}
        colors={MARK_COLORS}
        value={label.color}
        nameOf={(color) => t("boards.sketch.textColorOption", { color })}
        onChange={(color) => set({ color })}
      />
      <ValueSlider
        label={t("boards.sketch.angle")}
        {...{ value: label.angle, min: -180, max: 180, step: 5 }}
        onChange={(angle) => set({ angle })}
      />
    </>
  );
}
