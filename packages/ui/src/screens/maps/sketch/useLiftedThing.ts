import { onlyItem, removeItem, type SketchData } from "@marlevo/core";
import { useEffect, useMemo, useState } from "react";
import type { SketchSession } from "./sketchSession";

interface LiftedThing {
  /** The map as it lies on the sheet. */
  readonly drawn: SketchData;
  /** A map with only what the author holds, to be drawn over it. */
  readonly lifted: SketchData | undefined;
}

/**
 * A full map takes longer to draw than a frame, so it lies still while something is dragged: a place, a line or a text
 * is lifted off it, and of a terrain, which belongs under the others, only the outline follows until the hand pauses.
 */
export function useLiftedThing({ data, shown, chosen }: SketchSession): LiftedThing {
  const isDragged = shown !== data && chosen !== null;
  const isTerrain = chosen?.type === "shape";
  const lifted = isDragged && !isTerrain ? chosen : null;
  const left = useMemo(() => (lifted ? removeItem(data, lifted) : data), [data, lifted]);
  const terrain = useUnhurried(shown, isDragged && isTerrain);
  return {
    drawn: isDragged && isTerrain ? (terrain ?? data) : left,
    lifted: lifted ? onlyItem(shown, lifted) : undefined,
  };
}

/** The map as it was when the hand last paused. */
function useUnhurried(shown: SketchData, isDragged: boolean): SketchData | undefined {
  const [paused, setPaused] = useState<SketchData>();
  // Not at every change: updates that wait behind quick presses would add up until the engine gives up on them.
  useEffect(() => (isDragged ? () => setPaused(undefined) : undefined), [isDragged]);
  useEffect(() => {
    if (!isDragged) return;
    const timer = setTimeout(() => setPaused(shown), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [isDragged, shown]);
  return paused;
}

const PAUSE_MS = 90;
