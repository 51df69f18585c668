/*
 * Draws a door, double door, window or arch over a wall that is already painted. The outer group
 * moves the origin to the middle of the opening and turns the x axis along the wall. A rectangle
 * of paper then hides the wall, and Leaves adds what belongs to the kind, using the same local
 * coordinates. Both kinds of door share Door, which strokes the two paths it is given.
 */
import type { Opening } from "@marlevo/core";
import { memo } from "react";
import { TEXT_INK as INK, PAPER } from "../../sketch/drawing/inks";

interface OpeningShapeProps {
  readonly opening: Opening;
  /** The thickness of its wall. */
  readonly thick: number;
}

/** A gap in the wall, one unit beyond both its faces, and what closes it. The wall runs along its own x. */
export const OpeningShape = memo(function OpeningShape({ opening, thick }: OpeningShapeProps) {
  const { id, x, y, angle, width } = opening;
  return (
    <g data-item={`opening:${id}`} transform={`translate(${x} ${y}) rotate(${angle})`}>
      <rect x={-width / 2} y={-thick / 2 - 1} width={width} height={thick + 2} fill={PAPER} />
      <Leaves opening={opening} thick={thick} />
    </g>
  );
});

function Leaves({ opening: { kind, width, flip }, thick }: OpeningShapeProps) {
  const half = width / 2;
  // Flipping mirrors y only, so the hinges stay where they are and the leaves open to the other
  // side of the wall.
  const side = flip ? -1 : 1;
  // A mirrored arc runs the other way round, so the two sweep flags change places with the flip.
  // Otherwise the arcs would bulge the wrong way.
  const [there, back] = flip ? [0, 1] : [1, 0];
  // The leaf stands open; its tip swings to the other end of the gap, or to the middle.
  const swing = (hinge: number, leaf: number, end: number, sweep: number) =>
    `M${hinge} ${side * leaf}A${leaf} ${leaf} 0 0 ${sweep} ${end} 0`;
  switch (kind) {
    case "door":
      // With a width of 40 the leaf goes from -20 0 to -20 40, and the arc of radius 40 ends at 20
      // 0.
      return <Door thick={thick} leaves={`M${-half} 0V${side * width}`} swings={swing(-half, width, half, back)} />;
    case "double":
      return (
        <Door
          thick={thick}
          leaves={`M${-half} 0V${side * half}M${half} 0V${side * half}`}
          swings={swing(-half, half, 0, back) + swing(half, half, 0, there)}
        />
      );
    case "window":
      return (
        <>
          <rect
            x={-half}
            y={-thick / 2}
            width={width}
            height={thick}
            fill="#8fb8cc"
            stroke={INK}
            strokeWidth={Math.max(1, 0.15 * thick)}
          />
          <path d={`M${-half} 0H${half}`} stroke={INK} strokeWidth={Math.max(0.8, 0.1 * thick)} />
        </>
      );
    case "arch": {
      // Each jamb is centred on an end of the gap, so half of it covers the wall: at a thickness
      // of 10 it is 3 wide and reaches 1.5 past the gap.
      const jamb = 0.3 * thick;
      return [-half, half].map((middle) => (
        <rect key={middle} x={middle - jamb / 2} y={-thick / 2} width={jamb} height={thick} fill={INK} />
      ));
    }
  }
}

interface DoorProps {
  readonly thick: number;
  readonly leaves: string;
  readonly swings: string;
}

function Door({ thick, leaves, swings }: DoorProps) {
  return (
    <g fill="none" stroke={INK} strokeWidth={Math.max(1, 0.2 * thick)}>
      <path d={leaves} />
      <path d={swings} strokeOpacity={0.5} strokeWidth={2} strokeDasharray="4 3" />
    </g>
  );
}
