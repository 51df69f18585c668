import { niceDistance, round, SKETCH_W } from "@marlevo/core";
import type { DrawingView } from "@marlevo/kit";
import { useSyncExternalStore } from "react";
import { t } from "../../../i18n/t";

interface ScaleBarProps {
  readonly view: DrawingView;
  /** What the whole sheet measures in the world of the book. */
  readonly widthMeters: number;
}

/** A line of a round length in the world of the book. It belongs to the desk, not to the picture. */
export function ScaleBar({ view, widthMeters }: ScaleBarProps) {
  const metersPerPx = (useSyncExternalStore(view.subscribe, () => view.unitsPerPx) * widthMeters) / SKETCH_W;
  const meters = niceDistance(LONGEST_PX * metersPerPx);
  const length =
    meters >= 1000
      ? t("boards.sketch.scaleKm", { value: round(meters / 1000, 2) })
      : t("boards.sketch.scaleM", { value: round(meters, 2) });
  return (
    <p
      role="img"
      aria-label={`${t("boards.sketch.scaleBar")}: ${length}`}
      className="mlv-scale"
      style={{ "--length": `${meters / metersPerPx}px` }}
    >
      {length}
    </p>
  );
}

const LONGEST_PX = 110;
