import {
  type Floor,
  findFloor,
  nearestWall,
  newWallThickness,
  type Opening,
  type Plan,
  SKETCH_H,
  SKETCH_W,
  type SketchData,
  type Wall,
} from "@marlevo/core";
import { memo, type ReactNode, type Ref, useMemo } from "react";
import { TEXT_INK as INK } from "../../sketch/drawing/inks";
import { PlacedImage } from "../../sketch/drawing/PlacedImage";
import { Furniture } from "./Furniture";
import { OpeningShape } from "./OpeningShape";
import { roomPath, wallPath } from "./outlinePaths";
import { PlanPatterns } from "./PlanPatterns";
import { PlanText } from "./PlanText";
import { RoomNames } from "./RoomNames";
import { RoomShape } from "./RoomShape";
import { StairsShape } from "./StairsShape";
import { WallShape } from "./WallShape";

export interface PlanDrawingProps {
  readonly data: SketchData;
  /** Without what is being dragged. */
  readonly saved: Plan;
  readonly floorId: string;
  /** The piece of furniture that is in the author's hand, and not on the floor. */
  readonly liftedId?: string | undefined;
  /** The addresses of the pictures by their assets. */
  readonly urls: ReadonlyMap<string, string>;
  /** Lies on the ground, under the building, and stays out of an exported picture. */
  readonly grid?: ReactNode;
  readonly ref?: Ref<SVGSVGElement>;
}

/**
 * One floor as it lies on the sheet and goes into the exported picture, the one below shining through.
 * All that it looks like stands in its own attributes, so that a copy looks the same anywhere.
 */
export const PlanDrawing = memo(function PlanDrawing({
  data,
  saved,
  floorId,
  liftedId,
  urls,
  grid,
  ref,
}: PlanDrawingProps) {
  const { plan, widthMeters, sea } = data;
  const floor = findFloor(plan, floorId);
  const { walls, openings } = floor;
  // Kept while furniture is dragged past hundreds of doors.
  const inWalls = useMemo(
    () => openings.map((opening) => ({ opening, thick: thicknessAt(walls, opening, widthMeters) })),
    [walls, openings, widthMeters],
  );
  const below = plan.floors[plan.floors.indexOf(floor) - 1];
  return (
    <svg
      ref={ref}
      viewBox={`0 0 ${SKETCH_W} ${SKETCH_H}`}
      style={{ position: "absolute", inset: 0, width: "100%", height: "100%" }}
      aria-hidden="true"
    >
      <PlanPatterns />
      <rect width={SKETCH_W} height={SKETCH_H} fill={sea} />
      <g data-export-skip="" pointerEvents="none">
        {grid}
        {below && <FloorBelow floor={below} />}
      </g>
      {floor.rooms.map((room) => (
        <RoomShape key={room.id} room={room} />
      ))}
      {walls.map((wall) => (
        <WallShape key={wall.id} wall={wall} />
      ))}
      {inWalls.map(({ opening, thick }) => (
        <OpeningShape key={opening.id} opening={opening} thick={thick} />
      ))}
      {floor.stairs.map((stairs) => (
        <StairsShape key={stairs.id} stairs={stairs} />
      ))}
      {floor.images.map((image) => (
        <PlacedImage key={image.id} image={image} url={urls.get(image.assetId)} />
      ))}
      {floor.items.map(
        (item) => item.id !== liftedId && <Furniture key={item.id} item={item} widthMeters={widthMeters} />,
      )}
      <RoomNames rooms={floor.rooms} saved={findFloor(saved, floorId)} widthMeters={widthMeters} />
      {floor.labels.map(({ id, x, y, angle, fontSize, text }) => (
        <PlanText
          key={id}
          data-item={`label:${id}`}
          x={x}
          y={y}
          size={fontSize}
          transform={`rotate(${angle} ${x} ${y})`}
        >
          {text}
        </PlanText>
      ))}
    </svg>
  );
});

const FloorBelow = memo(function FloorBelow({ floor }: { readonly floor: Floor }) {
  return (
    <g opacity={0.22}>
      {floor.rooms.map((room) => (
        <path key={room.id} d={roomPath(room)} fill={INK} fillOpacity={0.08} />
      ))}
      {floor.walls.map((wall) => (
        <path
          key={wall.id}
          d={wallPath(wall)}
          fill="none"
          stroke={INK}
          strokeWidth={wall.thickness}
          strokeLinecap="square"
        />
      ))}
    </g>
  );
});

function thicknessAt(walls: readonly Wall[], { x, y }: Opening, widthMeters: number): number {
  const wallId = nearestWall({ walls }, x, y, 6)?.wallId;
  const wall = walls.find(({ id }) => id === wallId);
  return wall?.thickness ?? Math.max(6, newWallThickness(widthMeters));
}
