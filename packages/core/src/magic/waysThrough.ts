import type { MetreRect } from "./furnisher";
import type { RoomBox } from "./roomKinds";
import type { RoomKind } from "./rooms";

/** A straight stretch of wall, from north to south or from west to east. */
export interface Stretch {
  readonly isUpright: boolean;
  /** Its x when it is upright, otherwise its y. */
  readonly at: number;
  readonly from: number;
  readonly to: number;
}

export interface SharedEdge extends Stretch {
  readonly rooms: readonly [RoomBox, RoomBox];
}

export interface WaysThrough {
  /** Every room but the first has one. */
  readonly doors: readonly SharedEdge[];
  /** Where there could be more. */
  readonly others: readonly SharedEdge[];
  /** How much it disturbs that people pass through rooms on their way to others. */
  readonly disturbance: number;
}

export const TOLERANCE = 1e-6;
const SHORTEST_SHARED = 1.3;

/** Rooms that anybody may pass. */
// biome-ignore format: a word list reads better in rows
const OPEN: readonly RoomKind[] = [
  "corridor", "hall", "reception", "tavern", "greatHall", "airlock", "living", "common", "dining", "mess",
];
/** Where one comes in, the likeliest first. Whoever has an airlock needs it. */
export const ENTRANCES: readonly RoomKind[] = ["airlock", ...OPEN, "kitchen"];
const DEAD_ENDS: readonly RoomKind[] = ["bath", "cell", "closet", "interrogation", "evidence"];
/** Where somebody sleeps or has to think. */
const PRIVATE: readonly RoomKind[] = ["bedroom", "dormitory", "classroom", "office", "study", "medbay"];

/** Leads on to others, and is no corridor. */
export function isOpenRoom(kind: RoomKind): boolean {
  return kind !== "corridor" && OPEN.includes(kind);
}

/** Nobody passes it on the way to another room. */
export function isDeadEnd(kind: RoomKind): boolean {
  return DEAD_ENDS.includes(kind);
}

/** Leads from the entrance to every room, each time through the room that it disturbs least. */
export function waysThrough(rooms: readonly RoomBox[], stairs: MetreRect | null): WaysThrough {
  const edges = sharedEdges(rooms).flatMap((edge) => besideStairs(edge, stairs));
  const byEntrance = ENTRANCES.flatMap((kind) => rooms.filter((room) => room.kind === kind));
  const reached = new Set([...byEntrance, ...rooms].slice(0, 1));
  const doors: SharedEdge[] = [];
  let total = 0;
  while (reached.size < rooms.length) {
    const onward = edges
      .filter(({ rooms: [a, b] }) => reached.has(a) !== reached.has(b))
      .map((edge) => {
        const passed = disturbance(edge.rooms[reached.has(edge.rooms[0]) ? 0 : 1].kind);
        // Rather from the corridor than from another open room, and through the longest wall.
        return { edge, passed, effort: passed + (touchesCorridor(edge) ? 0 : 1) - lengthOf(edge) / 100 };
      });
    const [first] = onward;
    if (!first) return { doors, others: [], disturbance: UNREACHABLE };
    const { edge, passed } = onward.reduce((best, way) => (way.effort < best.effort ? way : best), first);
    for (const room of edge.rooms) reached.add(room);
    doors.push(edge);
    total += passed;
  }
  return { doors, others: edges.filter((edge) => !doors.includes(edge)), disturbance: total };
}

const UNREACHABLE = 1000;

function disturbance(kind: RoomKind): number {
  if (OPEN.includes(kind)) return 0;
  if (isDeadEnd(kind)) return 50;
  return PRIVATE.includes(kind) ? 5 : 3;
}

function lengthOf({ from, to }: Stretch): number {
  return to - from;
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
