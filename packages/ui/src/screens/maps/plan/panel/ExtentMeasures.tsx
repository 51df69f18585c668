/*
 * Shows the width and depth of a room or wall in metres, measured from its points, and lets each
 * be changed by itself. A change passes only its own dimension to setExtent, together with the
 * widthMeters that the shown value was measured with. The sheet's size divided by units caps each
 * field: at 50 units to the metre, 1000 units would allow 20 m.
 */
import { extentOf, type Room, SKETCH_H, SKETCH_W, setExtent, type Wall } from "@marlevo/core";
import { t } from "../../../../i18n/t";
import { Measure } from "../../desk/Measure";
import type { DetailsProps } from "./ThingDetails";

interface ExtentMeasuresProps extends DetailsProps<Room | Wall> {
  readonly type: "room" | "wall";
}

/** How wide and how deep a room is, from the middle of its walls. */
export function ExtentMeasures({ type, thing, floorId, widthMeters, units, edit }: ExtentMeasuresProps) {
  const { width, depth } = extentOf(thing.points, widthMeters);
  // Both fields aim at the same thing, but their edit keys differ by prefix.
  const ref = { type, id: thing.id };
  return (
    <div>
      <Measure
        label={t("boards.plan.width")}
        unit="m"
        {...{ value: width, min: 0.1, max: SKETCH_W / units, step: 0.05 }}
        onChange={(value) =>
          edit((plan) => setExtent(plan, floorId, ref, { width: value }, widthMeters), `ew-${ref.id}`)
        }
      />
      <Measure
        label={t("boards.plan.depth")}
        unit="m"
        {...{ value: depth, min: 0.1, max: SKETCH_H / units, step: 0.05 }}
        onChange={(value) =>
          edit((plan) => setExtent(plan, floorId, ref, { depth: value }, widthMeters), `ed-${ref.id}`)
        }
      />
    </div>
  );
}
