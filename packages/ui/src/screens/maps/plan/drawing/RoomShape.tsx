/*
 * Fills a room's outline with its colour and, unless the material is plain, paints the same
 * outline again with the pattern. The second path ignores the pointer, so the coloured one takes
 * the hits.
 */
import type { FloorMaterial, Room } from "@marlevo/core";
import { memo } from "react";
import { roomPath } from "./outlinePaths";
import { floorPattern } from "./PlanPatterns";

/** A colour of its own replaces that of the material, not its boards or tiles. */
export const RoomShape = memo(function RoomShape({ room }: { readonly room: Room }) {
  const path = roomPath(room);
  const pattern = floorPattern(room.material);
  // An empty colour counts as none and falls back to the material's.
  return (
    <g data-item={`room:${room.id}`}>
      {room.name && <title>{room.name}</title>}
      <path d={path} fill={room.color || FILLS[room.material]} />
      {pattern && <path d={path} fill={pattern} pointerEvents="none" />}
    </g>
  );
});

const FILLS: Readonly<Record<FloorMaterial, string>> = {
  plain: "#f1ecdf",
  wood: "#dcc19a",
  tile: "#dde2df",
  stone: "#cbc6ba",
  carpet: "#cfa9a4",
  grass: "#bcd49c",
};
