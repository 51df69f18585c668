import type { SketchData } from "@marlevo/core";
import { useEffect, useState } from "react";
import type { SketchSession } from "./sketchSession";

/**
 * The map as it is drawn. A painted coast takes longer than a frame, so while the author drags it only its outline
 * follows the pointer, and the terrain comes after as soon as the hand pauses.
 */
export function useCalmDrawing({ data, shown, chosen }: SketchSession): SketchData {
  const [paused, setPaused] = useState<SketchData>();
  const shape = chosen?.type === "shape" ? shown.shapes.find(({ id }) => id === chosen.id) : undefined;
  const isHeavy = shown !== data && shape !== undefined && shape.points.length > HEAVY_POINTS;
  useEffect(() => {
    if (!isHeavy) {
      setPaused(undefined);
      return;
    }
    const timer = setTimeout(() => setPaused(shown), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [isHeavy, shown]);
  return isHeavy ? (paused ?? data) : shown;
}

const HEAVY_POINTS = 100;
const PAUSE_MS = 90;
