import type { GraphDrawing } from "@marlevo/core";
import type { DrawingView, ViewPlace } from "@marlevo/kit";
import { useEffectEvent, useLayoutEffect, useRef } from "react";
import { boxAround } from "./diagramShapes";

interface Fit {
  readonly place: ViewPlace;
  readonly closest: number;
}

/** Shows the whole, and does so again at every change until the author moves the view. Gives what fits it by hand. */
export function useFit(view: DrawingView, drawing: GraphDrawing | undefined): (closest: number) => void {
  const last = useRef<Fit>(null);
  const shown = useRef<GraphDrawing>(undefined);

  function fit(closest: number): void {
    if (drawing && drawing.places.size > 0) {
      view.show(boxAround([...drawing.places.values()], drawing.box, groundAround(drawing)), closest);
    } else {
      view.reset();
      view.zoomBy(Math.min(closest, Math.max(1, view.unitsPerPx)));
    }
    last.current = { place: view.place, closest };
  }

  const fitAgain = useEffectEvent((now: GraphDrawing) => {
    const isDragged = shown.current && isOneMoved(shown.current, now);
    shown.current = now;
    // In a narrow window the names would be too small at 100 %.
    if (!last.current) fit(Math.max(1, view.unitsPerPx));
    else if (last.current.place === view.place && !isDragged) fit(last.current.closest);
  });
  useLayoutEffect(() => {
    if (drawing) fitAgain(drawing);
  }, [drawing]);
  return fit;
}

/** A tree that needs narrow boxes needs the ground too. */
function groundAround({ box }: GraphDrawing): number {
  return box.width < 100 ? 32 : 66;
}

/** In a network a single thing moves only in the author's hand, and then the view must not slip away under it. */
function isOneMoved(before: GraphDrawing, now: GraphDrawing): boolean {
  if (now.kind !== "network" || before.places.size !== now.places.size) return false;
  const moved = [...now.places].filter(([id, { x, y }]) => {
    const place = before.places.get(id);
    return place?.x !== x || place.y !== y;
  });
  return moved.length === 1;
}
