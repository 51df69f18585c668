/*
 * Draws a line of the map in up to three layers: an invisible wide stroke that catches the
 * pointer, the visible line, and its name above the middle. A tapering line is a filled ribbon
 * that starts at a quarter of the width; others are a stroke, dashed by kind.
 */
import {
  type PathKind,
  pathMiddle,
  ribbonD,
  type SketchPath,
  samplePath,
  smoothPathD,
  straightPathD,
} from "@marlevo/core";
import { memo } from "react";
import { LINE_INK } from "./inks";
import { MapText } from "./MapText";

interface MapLineProps {
  readonly path: SketchPath;
  readonly font: string;
  readonly lines: number;
  readonly text: number;
}

/** A river, road, border or trail with its name. */
export const MapLine = memo(function MapLine({ path, font, lines, text }: MapLineProps) {
  const { id, kind, points, smooth, taper, name } = path;
  // The other measures follow from this one. A width of 6 at a factor of 1.5 gives 9: the pointer
  // gets 23 units, a road has dashes of 36 with gaps of 20.7, and the name sits 12.5 above the
  // middle.
  const width = path.width * lines;
  const d = smooth ? smoothPathD(points, false) : straightPathD(points, false);
  const [x, y] = pathMiddle(points);
  return (
    <g data-item={`path:${id}`}>
      {/* A thin line is easy to miss. */}
      <path d={d} fill="none" stroke="transparent" strokeWidth={Math.max(22, width + 14)} />
      {taper ? (
        <path
          d={ribbonD(samplePath(points, false, smooth), (travelled) => width * (0.25 + 0.75 * travelled))}
          fill={LINE_INK[kind]}
        />
      ) : (
        <path
          d={d}
          fill="none"
          stroke={LINE_INK[kind]}
          strokeWidth={width}
          strokeLinecap="round"
          strokeLinejoin="round"
          strokeDasharray={DASHES[kind].map((part) => part * width).join(" ")}
        />
      )}
      {name && (
        <MapText x={x} y={y - width / 2 - 8} size={path.nameSize * text} font={font} outline={0.25} fontStyle="italic">
          {name}
        </MapText>
      )}
    </g>
  );
});

/** In widths of the line. */
const DASHES: Readonly<Record<PathKind, readonly number[]>> = {
  river: [],
  road: [4, 2.3],
  border: [5, 1.7, 1.1, 1.7],
  trail: [0.1, 3.4],
};
