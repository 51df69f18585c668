/*
 * Draws stairs around their own middle, then moves and turns the whole group. Only the filled
 * rectangle takes the pointer.
 */
import type { Stairs } from "@marlevo/core";
import { memo } from "react";
import { TEXT_INK as INK } from "../../sketch/drawing/inks";

/** A flight of stairs with an arrow the way it goes. */
export const StairsShape = memo(function StairsShape({ stairs }: { readonly stairs: Stairs }) {
  const { id, x, y, angle, width, length, steps, down } = stairs;
  const [left, top] = [-width / 2, -length / 2];
  // The outline already closes both ends, so there is one line fewer than steps: a length of 100
  // with 5 steps gives lines at -30, -10, 10 and 30.
  const treads = Array.from(
    { length: steps - 1 },
    (_, index) => `M${left} ${top + (length / steps) * (index + 1)}h${width}`,
  );
  // In SVG y grows downwards, so -1 points the arrow to the top edge. The barbs reach back against
  // the same sign.
  const way = down ? 1 : -1;
  const tip = 0.4 * length * way;
  const barb = 0.15 * width;
  return (
    <g data-item={`stairs:${id}`} transform={`translate(${x} ${y}) rotate(${angle})`} fill="none" stroke={INK}>
      <rect x={left} y={top} width={width} height={length} fill="#e8dfc9" strokeWidth={1.5} />
      <path d={treads.join("")} strokeOpacity={0.55} pointerEvents="none" />
      <path
        d={`M0 ${-tip}V${tip}M${-barb} ${tip - way * barb}L0 ${tip}L${barb} ${tip - way * barb}`}
        strokeWidth={Math.max(1.5, 0.04 * width)}
        strokeLinecap="round"
        strokeLinejoin="round"
        pointerEvents="none"
      />
    </g>
  );
});
