/*
 * Edits one flight of stairs. Width and length are stored in canvas units but shown in metres, so
 * they are divided by `units` on the way in and multiplied by it on the way out. Their limits are
 * fixed in canvas units.
 */
import { type Stairs, updateStairs } from "@marlevo/core";
import { Checkbox } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { Measure } from "../../desk/Measure";
import { AngleMeasure } from "./AngleMeasure";
import type { DetailsProps } from "./ThingDetails";

export function StairsDetails({ thing: stairs, floorId, units, edit }: DetailsProps<Stairs>) {
  const { id, width, length, steps, angle, down } = stairs;
  // The keys join a prefix for the measure with the id, so changes to one measure go back
  // together, apart from those to another measure or other stairs.
  const set = (patch: Parameters<typeof updateStairs>[3], key?: string) =>
    edit((plan) => updateStairs(plan, floorId, id, patch), key);
  // At 66.7 units to a metre, the greatest width of 400 units reads 6 m and the greatest length of
  // 800 reads 12 m.
  return (
    <>
      <Measure
        label={t("boards.plan.stairsWidth")}
        unit="m"
        {...{ value: width / units, min: 10 / units, max: 400 / units, step: 0.05 }}
        onChange={(value) => set({ width: value * units }, `sw-${id}`)}
      />
      <Measure
        label={t("boards.plan.stairsLength")}
        unit="m"
        {...{ value: length / units, min: 10 / units, max: 800 / units, step: 0.05 }}
        onChange={(value) => set({ length: value * units }, `sl-${id}`)}
      />
      <Measure
        label={t("boards.plan.steps")}
        {...{ value: steps, min: 2, max: 40, step: 1 }}
        onChange={(value) => set({ steps: value }, `ss-${id}`)}
      />
      <AngleMeasure value={angle} onChange={(value) => set({ angle: value }, `sa-${id}`)} />
      <Checkbox label={t("boards.plan.down")} checked={down} onChange={(checked) => set({ down: checked })} />
    </>
  );
}
