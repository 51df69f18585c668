import type { Wall } from "@marlevo/core";
import { memo } from "react";
import { TEXT_INK as INK } from "../../sketch/drawing/inks";
import { wallPath } from "./outlinePaths";

/** The hand can take hold of a wall that is thinner than it can aim. */
export const WallShape = memo(function WallShape({ wall }: { readonly wall: Wall }) {
  const path = wallPath(wall);
  return (
    <g data-item={`wall:${wall.id}`} fill="none" strokeLinejoin="miter" strokeLinecap="square">
      <path d={path} stroke="transparent" strokeWidth={Math.max(wall.thickness + 10, 16)} />
      <path d={path} stroke={INK} strokeWidth={wall.thickness} pointerEvents="none" />
    </g>
  );
});
