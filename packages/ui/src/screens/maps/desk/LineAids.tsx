import { type Point, straightPathD } from "@marlevo/core";
import { memo } from "react";
import "./LineAids.css";

interface DraftLineProps {
  readonly points: readonly Point[];
  /** Where the next point would be. */
  readonly aim: Point | undefined;
  /** A press on the first point closes the line. */
  readonly closes: boolean;
}

/** A line on its way. */
export function DraftLine({ points, aim, closes }: DraftLineProps) {
  return (
    <>
      {points.length > 0 && (
        <path className="mlv-aid mlv-aid--draft" d={straightPathD(aim ? [...points, aim] : points, false)} />
      )}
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

/** The keyboard's pointer. */
export function Cross({ at }: { readonly at: Point }) {
  return (
    <g transform={`translate(${at.join(" ")})`}>
      <rect className="mlv-aid mlv-aid--across" />
      <rect className="mlv-aid mlv-aid--down" />
    </g>
  );
}

interface CornersProps {
  readonly points: readonly Point[];
  /** The last one has a next one. */
  readonly closed: boolean;
  readonly px: number;
}

/** A painted coast has more points than a hand can tell apart. Those in between show as the author comes closer. */
export const Corners = memo(function Corners({ points, closed, px }: CornersProps) {
  const shown: number[] = [];
  for (const [place, point] of points.entries()) {
    const last = points[shown.at(-1) ?? -1];
    if (!last || distance(last, point) >= ROOM_PX * px || place === points.length - 1) shown.push(place);
  }
  return (
    <>
      {shown.map((place) => {
        const [point, next] = [points[place], points[place + 1] ?? (closed ? points[0] : undefined)];
        if (!point || !next || distance(point, next) < ROOM_PX * px) return null;
        const [x, y] = [(point[0] + next[0]) / 2, (point[1] + next[1]) / 2];
        return <circle key={place} className="mlv-aid mlv-aid--mid" data-mid={place} cx={x} cy={y} />;
      })}
      {shown.map((place) => {
        const [x, y] = points[place] ?? [0, 0];
        return <circle key={place} className="mlv-aid mlv-aid--vertex" data-vertex={place} cx={x} cy={y} />;
      })}
    </>
  );
});

const ROOM_PX = 18;

function distance(a: Point, b: Point): number {
  return Math.hypot(a[0] - b[0], a[1] - b[1]);
}
