/*
 * Sets up Measure for an angle in whole degrees from 0 to 359, as 360 would repeat 0.
 */
import { t } from "../../../../i18n/t";
import { Measure } from "../../desk/Measure";

interface AngleMeasureProps {
  readonly value: number;
  readonly onChange: (degrees: number) => void;
}

export function AngleMeasure(props: AngleMeasureProps) {
  return <Measure label={t("boards.plan.angle")} unit="°" min={0} max={359} step={1} {...props} />;
}
