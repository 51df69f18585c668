/*
 * Edits a door, window or other opening: its kind, width, angle, side and link. Every change is a
 * patch of one field that set applies to the opening by its id.
 */
import { OPENING_KINDS, type Opening, updateOpening } from "@marlevo/core";
import { Checkbox, Select } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { Measure } from "../../desk/Measure";
import { AngleMeasure } from "./AngleMeasure";
import { NodeLink } from "./NodeLink";
import type { DetailsProps } from "./ThingDetails";

export function OpeningDetails({ thing: opening, floorId, units, edit }: DetailsProps<Opening>) {
  const { id, kind, width, angle, flip, nodeId } = opening;
  // Width and angle add a key of their own, the other fields none. The width is kept in sheet
  // units and shown in metres. Its limits of 5 and 400 are sheet units too, so at 50 units to the
  // metre the field runs from 0.1 to 8.
  const set = (patch: Parameters<typeof updateOpening>[3], key?: string) =>
    edit((plan) => updateOpening(plan, floorId, id, patch), key);
  return (
    <>
      <Select
        label={t("boards.sketch.kind")}
        value={kind}
        options={OPENING_KINDS.map((value) => ({ value, text: t(`boards.plan.openings.${value}`) }))}
        onChange={(value) => set({ kind: value })}
      />
      <Measure
        label={t("boards.plan.openingWidth")}
        unit="m"
        {...{ value: width / units, min: 5 / units, max: 400 / units, step: 0.05 }}
        onChange={(value) => set({ width: value * units }, `ow-${id}`)}
      />
      <AngleMeasure value={angle} onChange={(value) => set({ angle: value }, `oa-${id}`)} />
      <Checkbox label={t("boards.plan.flip")} checked={flip} onChange={(checked) => set({ flip: checked })} />
      <NodeLink value={nodeId} onChange={(value) => set({ nodeId: value })} />
    </>
  );
}
