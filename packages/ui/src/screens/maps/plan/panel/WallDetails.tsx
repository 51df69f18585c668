/*
 * Edits one wall. A straight wall of two points has a single length that can be typed; with any
 * other number of points the extent is offered instead and the length along the wall is just told.
 * Thickness and smoothness are there in both cases.
 */
import { SKETCH_W, setWallLength, updateWall, type Wall, wallLength } from "@marlevo/core";
import { Checkbox } from "@marlevo/kit";
import { t } from "../../../../i18n/t";
import { decimal } from "../../desk/decimal";
import { Measure } from "../../desk/Measure";
import { ExtentMeasures } from "./ExtentMeasures";
import type { DetailsProps } from "./ThingDetails";

export function WallDetails(props: DetailsProps<Wall>) {
  const { thing: wall, floorId, widthMeters, units, edit } = props;
  const { id, points, smooth, thickness } = wall;
  // Worked out from the points at each render, so it follows corners dragged on the drawing.
  const meters = wallLength(points, widthMeters);
  // The greatest length is the width of the canvas in metres. Thickness is stored in canvas units,
  // from 1 to 60: at 66.7 units to a metre that is 0.015 to 0.9 m. The two measures have keys of
  // their own, so they are taken back separately.
  return (
    <>
      {points.length === 2 ? (
        <Measure
          label={t("boards.plan.depth")}
          unit="m"
          {...{ value: meters, min: 0.1, max: SKETCH_W / units, step: 0.05 }}
          onChange={(value) => edit((plan) => setWallLength(plan, floorId, id, value, widthMeters), `wl-${id}`)}
        />
      ) : (
        <>
          <ExtentMeasures type="wall" {...props} />
          <p>{t("boards.plan.wallLength", { meters: decimal(meters) })}</p>
        </>
      )}
      <Measure
        label={t("boards.plan.thickness")}
        unit="m"
        {...{ value: thickness / units, min: 1 / units, max: 60 / units, step: 0.01 }}
        onChange={(value) => edit((plan) => updateWall(plan, floorId, id, { thickness: value * units }), `th-${id}`)}
      />
      <Checkbox
        label={t("boards.plan.smooth")}
        checked={smooth}
        onChange={(checked) => edit((plan) => updateWall(plan, floorId, id, { smooth: checked }))}
      />
      <p className="mlv-small">{t("boards.sketch.pointsHint")}</p>
    </>
  );
}
