import { type FloorMaterial, type Point, type Room, unitsPerMeter } from "@marlevo/core";
import { memo } from "react";
import { roomPath } from "./outlinePaths";
import { floorPattern } from "./PlanPatterns";
import { PlanText } from "./PlanText";

/** A colour of its own replaces that of the material, not its boards or tiles. */
export const RoomShape = memo(function RoomShape({ room }: { readonly room: Room }) {
  const path = roomPath(room);
  const pattern = floorPattern(room.material);
  return (
    <g data-item={`room:${room.id}`}>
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

interface RoomNameProps {
  readonly room: Room;
  readonly widthMeters: number;
}

/** Drawn after the furniture, which often stands in the middle of a room too. */
export const RoomName = memo(function RoomName({ room: { name, points }, widthMeters }: RoomNameProps) {
  const [xs, ys] = [points.map(([x]) => x), points.map(([, y]) => y)];
  const [width, height] = [Math.max(...xs) - Math.min(...xs), Math.max(...ys) - Math.min(...ys)];
  const fitting = Math.min(width / name.length / LETTER_WIDTH, height / 8);
  const [x, y] = middleOf(points);
  const size = Math.max(10, Math.min(0.8 * unitsPerMeter(widthMeters), fitting));
  return (
    <PlanText x={x} y={y} size={size} strokeOpacity={0.7} pointerEvents="none">
      {name}
    </PlanText>
  );
});

/** Of the height of the text, with some air at both ends of a name. */
const LETTER_WIDTH = 0.7;

function middleOf(points: readonly Point[]): Point {
  const mean = (axis: 0 | 1) => points.reduce((sum, point) => sum + point[axis], 0) / points.length;
  return [mean(0), mean(1)];
}
