import { type Point, straightPathD } from "@marlevo/core";
import type { Brush } from "./BrushOptions";

interface DraftAidsProps {
  readonly points: readonly Point[];
  readonly free: readonly Point[] | undefined;
  readonly trail: readonly Point[] | undefined;
  readonly hover: Point | undefined;
  /** A press on the first point closes the terrain. */
  readonly closes: boolean;
  readonly brush: Brush | undefined;
}

/** What is not yet on the map: a line on its way, and the brush. */
export function DraftAids({ points, free, trail, hover, closes, brush }: DraftAidsProps) {
  const look = brush?.mode === "subtract" ? "mlv-aid--cut" : "";
  return (
    <>
      {brush && trail && (
        <path className={`mlv-aid mlv-aid--trail ${look}`} d={trailPath(trail)} style={{ "--width": 2 * brush.size }} />
      )}
      {brush && hover && (
        <circle className={`mlv-aid mlv-aid--brush ${look}`} cx={hover[0]} cy={hover[1]} r={brush.size} />
      )}
      {points.length > 0 && !free && (
        <path className="mlv-aid mlv-aid--draft" d={straightPathD(hover ? [...points, hover] : points, false)} />
      )}
      {free && <path className="mlv-aid mlv-aid--free" d={straightPathD(free, false)} />}
      {points.map(([x, y], place) => (
        <circle
          // biome-ignore lint/suspicious/noArrayIndexKey: points only come and go at the end
          key={place}
          className={
            closes && place === 0 && points.length >= 3
              ? "mlv-aid mlv-aid--dot mlv-aid--closing"
              : "mlv-aid mlv-aid--dot"
          }
          cx={x}
          cy={y}
        />
      ))}
    </>
  );
}

/** A line without length shows nothing, not even its round ends. */
function trailPath(trail: readonly Point[]): string {
  const [first] = trail;
  return straightPathD(trail.length === 1 && first ? [first, [first[0] + 0.1, first[1]]] : trail, false);
}
