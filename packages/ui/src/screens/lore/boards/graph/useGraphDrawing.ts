import { type GraphData, type GraphDrawing, isNewThingPlace, type Spot } from "@marlevo/core";
import type { DrawingView } from "@marlevo/kit";
import { useEffect, useMemo, useRef, useState } from "react";
import { createGraphArtist, type GraphArtist } from "./graphArtist";

interface Drawn {
  /** The last one that is done, a moment old after a change; undefined before the first. */
  readonly drawing: GraphDrawing | undefined;
  /** Of all that is drawn, and newer than the drawing where the author has just moved something. */
  readonly places: ReadonlyMap<string, Spot>;
}

export function useGraphDrawing(kind: GraphDrawing["kind"], data: GraphData, view: DrawingView): Drawn {
  const [drawing, setDrawing] = useState<GraphDrawing>();
  const artist = useRef<GraphArtist>(null);
  useEffect(() => {
    const own = createGraphArtist(setDrawing);
    artist.current = own;
    return own.destroy;
  }, []);
  useEffect(() => {
    const { width, height } = view.sizePx;
    artist.current?.draw({ kind, data, view: { width, height } });
  }, [kind, data, view]);
  const places = useMemo(() => placesNow(data, drawing), [data, drawing]);
  return { drawing, places };
}

function placesNow({ nodes }: GraphData, drawing: GraphDrawing | undefined): ReadonlyMap<string, Spot> {
  if (drawing?.kind !== "network") return drawing?.places ?? NOWHERE;
  return new Map(
    nodes.flatMap((node): [string, Spot][] => {
      const place = isNewThingPlace(node) ? drawing.places.get(node.id) : node;
      return place ? [[node.id, { x: place.x, y: place.y }]] : [];
    }),
  );
}

const NOWHERE: ReadonlyMap<string, Spot> = new Map();
