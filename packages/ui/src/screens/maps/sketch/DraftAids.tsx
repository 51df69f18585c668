import { type Point, straightPathD } from "@marlevo/core";
import { Cross, DraftLine } from "../desk/LineAids";
import type { Brush } from "./BrushOptions";

interface DraftAidsProps {
  readonly points: readonly Point[];
  /** The way of a hand that draws without stopping. */
  readonly trail: readonly Point[] | undefined;
  /** Where the next point would be. */
  readonly aim: Point | undefined;
  /** The arrow keys move it. */
  readonly hasCross: boolean;
  /** A press on the first point closes the terrain. */
  readonly closes: boolean;
  readonly brush: Brush | undefined;
}

/** What is not yet on the map: a line on its way, and the brush. */
export function DraftAids({ points, trail, aim, hasCross, closes, brush }: DraftAidsProps) {
  const look = brush?.mode === "subtract" ? "mlv-aid--cut" : "";
  return (
    <>
      {brush && trail && (
        <path className={`mlv-aid mlv-aid--trail ${look}`} d={trailPath(trail)} style={{ "--width": 2 * brush.size }} />
      )}
      {brush && aim && <circle className={`mlv-aid mlv-aid--brush ${look}`} cx={aim[0]} cy={aim[1]} r={brush.size} />}
      {!brush && trail && <path className="mlv-aid mlv-aid--free" d={straightPathD(trail, false)} />}
      <DraftLine points={points} aim={trail ? undefined : aim} closes={closes} />
      {aim && hasCross && <Cross at={aim} />}
    </>
  );
}

/** A line without length shows nothing, not even its round ends. */
function trailPath(trail: readonly Point[]): string {
  const [first] = trail;
  return straightPathD(trail.length === 1 && first ? [first, [first[0] + 0.1, first[1]]] : trail, false);
}
