import { SKETCH_H, SKETCH_W } from "@marlevo/core";
import type { DrawingView } from "@marlevo/kit";
import { useSyncExternalStore } from "react";
import { TEXT_INK as INK } from "../../sketch/drawing/inks";

interface GridProps {
  readonly view: DrawingView;
  readonly step: number;
}

/** Left out while its squares are too small to help. */
export function Grid({ view, step }: GridProps) {
  const isWide = useSyncExternalStore(view.subscribe, () => step >= 8 * view.unitsPerPx);
  // Doubled or halved at a time: the whole drawing is painted anew whenever its lines change.
  const px = useSyncExternalStore(view.subscribe, () => 2 ** Math.round(Math.log2(view.unitsPerPx)));
  if (!isWide) return null;
  return (
    <>
      <pattern id="mlv-plan-grid" width={step} height={step} patternUnits="userSpaceOnUse">
        <path
          d={`M${step} 0H0V${step}`}
          fill="none"
          stroke={INK}
          strokeOpacity={0.12}
          strokeWidth={2 * Math.max(0.5, px)}
        />
      </pattern>
      <rect width={SKETCH_W} height={SKETCH_H} fill="url(#mlv-plan-grid)" />
    </>
  );
}
