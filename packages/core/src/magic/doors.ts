import type { OpeningKind } from "../plan/planItems";
import { clamp, type Point } from "../sketch/canvas";
import type { BuildingType } from "./buildingTypes";
import { type FloorLayout, snap } from "./floorLayout";
import type { MetreRect, Side } from "./furnisher";
import type { RoomBox } from "./roomKinds";
import type { RoomKind } from "./rooms";
import type { Rng } from "./seededRand";

/** In metres. */
export interface DoorSpot {
  readonly at: Point;
  readonly angle: 0 | 90;
  readonly kind: OpeningKind;
  readonly flip: boolean;
}

/** A straight stretch of wall, from north to south or from west to east. */
interface Stretch {
  readonly isUpright: boolean;
  /** Its x when it is upright, otherwise its y. */
  readonly at: number;
  readonly from: number;
  readonly to: number;
}

interface SharedEdge extends Stretch {
  readonly rooms: readonly [RoomBox, RoomBox];
}

const TOLERANCE = 1e-6;
const SHORTEST_SHARED = 1.3;
const QUIET: readonly RoomKind[] = ["bath", "cell", "closet"];
const OPEN: readonly RoomKind[] = ["hall", "living", "dining", "greatHall", "tavern", "common"];

/** Enough doors to reach every room, each onto the corridor where it can, and now and then one more. */
export function planDoors(rng: Rng, rooms: readonly RoomBox[], stairs: MetreRect | null): DoorSpot[] {
  const edges = sharedEdges(rooms).flatMap((edge) => besideStairs(edge, stairs));
  const [toCorridor, between] = [edges.filter(touchesCorridor), edges.filter((edge) => !touchesCorridor(edge))];
  const joined = new Map<RoomBox, RoomBox>();
  const rootOf = (room: RoomBox): RoomBox => {
    const next = joined.get(room);
    return next ? rootOf(next) : room;
  };
  const join = ({ rooms: [a, b] }: SharedEdge): boolean => {
    const [rootA, rootB] = [rootOf(a), rootOf(b)];
    if (rootA === rootB) return false;
    joined.set(rootA, rootB);
    return true;
  };
  for (const edge of toCorridor) join(edge);
  const needed = new Set(rng.shuffle(between).filter(join));
  const chosen = between.filter(
    (edge) => needed.has(edge) || (!edge.rooms.some(({ kind }) => QUIET.includes(kind)) && rng.chance(0.18)),
  );
  return [...chosen, ...longestForEachRoom(toCorridor)].map((edge) => doorOn(rng, edge));
}

/** Where people come in: the end of the corridor away from the stairs, or the room that is meant for it. */
export function planFrontDoor(rng: Rng, type: BuildingType, rooms: readonly RoomBox[], layout: FloorLayout): DoorSpot {
  const { width, depth, stairs } = layout;
  const walls = outerWalls(rooms, layout).filter(({ from, to }) => to - from >= 1.6);
  const usable = walls.filter(({ room, side }) => !stairs || room.kind !== "corridor" || side === "s" || side === "e");
  const kind = ENTRANCES.find((entrance) => usable.some(({ room }) => room.kind === entrance));
  const candidates = kind ? usable.filter(({ room }) => room.kind === kind) : usable;
  const southern = candidates.filter(({ side }) => side === "s");
  const wall = rng.pick(southern.length > 0 ? southern : candidates);
  const along = snap((wall.from + wall.to) / 2 + rng.range(-0.15, 0.15) * (wall.to - wall.from), 0.25);
  const isStately = width * depth > 90 || type.genre === "academy";
  const isWide = STATELY.includes(wall.room.kind) && type.id !== "modern-police" && type.genre !== "scifi" && isStately;
  return { ...spotOn(wall, along), kind: isWide ? "double" : "door", flip: !opensInto(wall.room, wall) };
}

const ENTRANCES: readonly RoomKind[] = [
  "corridor",
  "hall",
  "reception",
  "tavern",
  "greatHall",
  "airlock",
  "living",
  "common",
];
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
    return walls.filter(({ side, at }) => Math.abs(at - edge[side]) < TOLERANCE);
  });
}

function sharedEdges(rooms: readonly RoomBox[]): SharedEdge[] {
  return rooms.flatMap((a, index) =>
    rooms.slice(index + 1).flatMap((b) => {
      const edge = sharedStretch(a.rect, b.rect);
      return edge ? [{ ...edge, rooms: [a, b] as const }] : [];
    }),
  );
}

function sharedStretch(a: MetreRect, b: MetreRect): Stretch | null {
  const touch = (one: number, other: number) => Math.abs(one - other) < TOLERANCE;
  const [from, to] = [Math.max(a.y, b.y), Math.min(a.y + a.depth, b.y + b.depth)];
  if (to - from >= SHORTEST_SHARED - TOLERANCE) {
    if (touch(a.x + a.width, b.x)) return { isUpright: true, at: b.x, from, to };
    if (touch(a.x, b.x + b.width)) return { isUpright: true, at: a.x, from, to };
  }
  const [left, right] = [Math.max(a.x, b.x), Math.min(a.x + a.width, b.x + b.width)];
  if (right - left >= SHORTEST_SHARED - TOLERANCE) {
    if (touch(a.y + a.depth, b.y)) return { isUpright: false, at: b.y, from: left, to: right };
    if (touch(a.y, b.y + b.depth)) return { isUpright: false, at: a.y, from: left, to: right };
  }
  return null;
}

/** A door against the side of the stairs would open onto nothing: it goes before or after them. */
function besideStairs(edge: SharedEdge, stairs: MetreRect | null): SharedEdge[] {
  if (!stairs || !touchesCorridor(edge)) return [edge];
  const { x, y, width, depth } = stairs;
  const [across, breadth, start, length] = edge.isUpright ? [x, width, y, depth] : [y, depth, x, width];
  const passage = Math.max(across - edge.at, edge.at - across - breadth);
  if (passage > 0.5) return [edge];
  return [
    { ...edge, to: Math.min(edge.to, start) },
    { ...edge, from: Math.max(edge.from, start + length) },
  ].filter(({ from, to }) => to - from >= SHORTEST_SHARED - TOLERANCE);
}

function touchesCorridor({ rooms }: SharedEdge): boolean {
  return rooms.some(({ kind }) => kind === "corridor");
}

function longestForEachRoom(edges: readonly SharedEdge[]): SharedEdge[] {
  const longest = new Map<RoomBox, SharedEdge>();
  for (const edge of edges) {
    const room = edge.rooms.find(({ kind }) => kind !== "corridor") ?? edge.rooms[0];
    const kept = longest.get(room);
    if (!kept || edge.to - edge.from > kept.to - kept.from) longest.set(room, edge);
  }
  return [...longest.values()];
}

function doorOn(rng: Rng, edge: SharedEdge): DoorSpot {
  const { from, to, rooms } = edge;
  const play = Math.max(0, to - from - 1.3);
  const along = snap(clamp((from + to) / 2 + rng.range(-0.5, 0.5) * play, from + 0.5, to - 0.5), 0.25);
  const isOpen = !touchesCorridor(edge) && rooms.some(({ kind }) => OPEN.includes(kind)) && rng.chance(0.5);
  const room = rooms.find(({ kind }) => kind !== "corridor") ?? rooms[0];
  return { ...spotOn(edge, along), kind: isOpen ? "arch" : "door", flip: !opensInto(room, edge) };
}

/** Doors open into their room, not into the corridor or the street. Unflipped they open to the south or west. */
function opensInto({ rect }: RoomBox, { isUpright, at }: Stretch): boolean {
  return isUpright ? rect.x < at - TOLERANCE : rect.y > at - TOLERANCE;
}

function spotOn({ isUpright, at }: Stretch, along: number): Pick<DoorSpot, "at" | "angle"> {
  return isUpright ? { at: [at, along], angle: 90 } : { at: [along, at], angle: 0 };
}
