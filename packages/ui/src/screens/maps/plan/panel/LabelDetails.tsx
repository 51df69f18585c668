/*
 * Edits the text, size and angle of a label on the plan through one set function. A new label
 * takes the focus and has its whole text selected, so that typing replaces it.
 */
import { type PlanLabel, updatePlanLabel } from "@marlevo/core";
import { t } from "../../../../i18n/t";
import { StoredText } from "../../../lore/boards/editor/StoredText";
import { Measure } from "../../desk/Measure";
import type { DetailsProps } from "./ThingDetails";

interface LabelDetailsProps extends DetailsProps<PlanLabel> {
  /** It is written at once, over the word that it came with. */
  readonly isNew: boolean;
}

export function LabelDetails({ thing: label, floorId, units, edit, isNew }: LabelDetailsProps) {
  const { id, text, fontSize, angle } = label;
  // The size is stored in sheet units but edited in metres, so it is divided by units on the way
  // in and multiplied on the way out: at 50 units to the metre, 25 shows as 0.5 and is saved as
  // 25.
  const set = (patch: Parameters<typeof updatePlanLabel>[3], key?: string) =>
    edit((plan) => updatePlanLabel(plan, floorId, id, patch), key);
  return (
    <>
      <StoredText
        autoFocus={isNew}
        label={t("boards.sketch.labelText")}
        value={text}
        onFocus={({ currentTarget: box }) => isNew && box.select()}
        onSave={(typed) => set({ text: typed })}
      />
      <Measure
        label={t("boards.sketch.fontSize")}
        unit="m"
        {...{ value: fontSize / units, min: 8 / units, max: 300 / units, step: 0.05 }}
        onChange={(value) => set({ fontSize: value * units }, `lf-${id}`)}
      />
      <Measure
        label={t("boards.sketch.angle")}
        unit="°"
        {...{ value: angle, min: -180, max: 180, step: 5 }}
        onChange={(value) => set({ angle: value }, `la-${id}`)}
      />
    </>
  );
}
