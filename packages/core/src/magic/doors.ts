/*
 * Places doors, the front door and windows on the walls of a floor that is already cut into rooms.
 * Inner doors come from the shared edges that waysThrough finds, while the front door and windows
 * come from the walls that lie on the footprint's edge. Each wall is a stretch with a fixed
 * coordinate and a range along it, and a spot on it becomes a point with an angle. Windows need
 * the finished list of doors, because they keep clear of them.
 */
import type { OpeningKind } from "../plan/planItems";
import { clamp, type Point } from "../sketch/canvas";
import type { BuildingType } from "./buildingTypes";
import { type FloorLayout, snap } from "./floorLayout";
import type { MetreRect, Side } from "./furnisher";
import type { RoomBox } from "./roomKinds";
import type { RoomKind } from "./rooms";
import type { Rng } from "./seededRand";
import { ENTRANCES, isOpenRoom, type SharedEdge, type Stretch, TOLERANCE, waysThrough } from "./waysThrough";

/** In metres. */
export interface DoorSpot {
  readonly at: Point;
  /**
   * 90 on a wall that runs along y, 0 on one that runs along x.
   */
  readonly angle: 0 | 90;
  readonly kind: OpeningKind;
  readonly flip: boolean;
}

/** A door to every room, and now and then one more between rooms that are open to everybody. */
export function planDoors(rng: Rng, rooms: readonly RoomBox[], stairs: MetreRect | null): DoorSpot[] {
  const { doors, others } = waysThrough(rooms, stairs);
  // Chance is drawn only for edges between open rooms, so a change to what counts as open also
  // shifts the later draws.
  const spare = others.filter((edge) => edge.rooms.every(({ kind }) => isOpenRoom(kind)) && rng.chance(0.4));
  return [...doors, ...spare].map((edge) => doorOn(rng, edge));
}

/** Where people come in: the end of the corridor away from the stairs, or the room that is meant for it. */
export function planFrontDoor(rng: Rng, type: BuildingType, rooms: readonly RoomBox[], layout: FloorLayout): DoorSpot {
  const { width, depth, stairs } = layout;
  const walls = outerWalls(rooms, layout).filter(({ from, to }) => to - from >= 1.6);
  // The stairs stand near the north or west end of the corridor, so with stairs only its south and
  // east walls can take the entrance.
  const usable = walls.filter(({ room, side }) => !stairs || room.kind !== "corridor" || side === "s" || side === "e");
  // The order of ENTRANCES decides: the first kind that has a usable wall wins, and if there is
  // none, any usable wall will do.
  const kind = ENTRANCES.find((entrance) => usable.some(({ room }) => room.kind === entrance));
  const candidates = kind ? usable.filter(({ room }) => room.kind === kind) : usable;
  const southern = candidates.filter(({ side }) => side === "s");
  const wall = rng.pick(southern.length > 0 ? southern : candidates);
  // Near the middle, but not exactly. On a wall from 2 to 8 the door falls between 4.1 and 5.9,
  // then moves to the nearest quarter metre.
  const along = snap((wall.from + wall.to) / 2 + rng.range(-0.15, 0.15) * (wall.to - wall.from), 0.25);
  const isStately = width * depth > 90 || type.genre === "academy";
  const isWide = STATELY.includes(wall.room.kind) && type.id !== "modern-police" && type.genre !== "scifi" && isStately;
  return { ...spotOn(wall, along), kind: isWide ? "double" : "door", flip: !opensInto(wall.room, wall) };
}

const STATELY: readonly RoomKind[] = ["hall", "tavern", "greatHall", "corridor"];

export function planWindows(
  type: BuildingType,
  rooms: readonly RoomBox[],
  layout: FloorLayout,
  doors: readonly DoorSpot[],
): DoorSpot[] {
  const spacing = type.genre === "scifi" ? 4.5 : 2.8;
  return outerWalls(rooms, layout).flatMap((wall) => {
    const length = wall.to - wall.from;
    const count = Math.floor(length / spacing);
    return Array.from({ length: count }, (_, index): DoorSpot => {
      // Each window stands in the middle of an equal part of the wall. At a spacing of 2.8, a wall
      // of 7 metres gets two, 1.75 and 5.25 from its start. A wall shorter than the spacing gets
      // none.
      const along = snap(wall.from + (length * (index + 0.5)) / count, 0.25);
      return { ...spotOn(wall, along), kind: "window", flip: false };
    }).filter(({ at: [x, y] }) => doors.every(({ at }) => Math.hypot(at[0] - x, at[1] - y) >= 1.3));
  });
}

interface OuterWall extends Stretch {
  readonly room: RoomBox;
  readonly side: Side;
}

function outerWalls(rooms: readonly RoomBox[], { width, depth }: FloorLayout): OuterWall[] {
  return rooms.flatMap((room) => {
    const { x, y, width: own, depth: deep } = room.rect;
    const flat = { room, isUpright: false, from: x, to: x + own };
    const upright = { room, isUpright: true, from: y, to: y + deep };
    const walls: OuterWall[] = [
      { ...flat, side: "n", at: y },
      { ...flat, side: "s", at: y + deep },
      { ...upright, side: "w", at: x },
      { ...upright, side: "e", at: x + own },
    ];
    const edge = { n: 0, w: 0, s: depth, e: width };
    // Room edges are computed numbers, so they are compared with the footprint within a tolerance
    // rather than for equality.
    return walls.filter(({ side, at }) => Math.abs(at - edge[side]) < TOLERANCE);
  });
}

function doorOn(rng: Rng, edge: SharedEdge): DoorSpot {
  const { from, to, rooms } = edge;
  // The freedom to move along the edge. An edge of 3.3 metres leaves 2, so the door may stray 1
  // metre from the middle; at 1.3 or less it stays in the middle until snapped.
  const play = Math.max(0, to - from - 1.3);
  const along = snap(clamp((from + to) / 2 + rng.range(-0.5, 0.5) * play, from + 0.5, to - 0.5), 0.25);
  const isArch = rooms.every(({ kind }) => isOpenRoom(kind)) && rng.chance(0.7);
  // Beside a corridor the other room is chosen, so that the door swings into that one.
  const room = rooms.find(({ kind }) => kind !== "corridor") ?? rooms[0];
  return { ...spotOn(edge, along), kind: isArch ? "arch" : "door", flip: !opensInto(room, edge) };
}

/** Doors open into their room, not into the corridor or the street. Unflipped they open to the south or west. */
function opensInto({ rect }: RoomBox, { isUpright, at }: Stretch): boolean {
  // True if the room lies west of an upright wall or south of a level one. For a wall at y 4, a
  // room that starts at 4 needs no flip, while one that starts at 0 does.
  return isUpright ? rect.x < at - TOLERANCE : rect.y > at - TOLERANCE;
}

function spotOn({ isUpright, at }: Stretch, along: number): Pick<DoorSpot, "at" | "angle"> {
  return isUpright ? { at: [at, along], angle: 90 } : { at: [along, at], angle: 0 };
}
