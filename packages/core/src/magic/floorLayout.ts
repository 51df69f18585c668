import { clamp } from "../sketch/canvas";
import type { BuildingType } from "./buildingTypes";
import type { MetreRect } from "./furnisher";
import type { RoomBox } from "./roomKinds";
import { type RoomKind, roomMin, roomRank } from "./rooms";
import type { Rng } from "./seededRand";
import { isOpenRoom } from "./waysThrough";

/** What every floor of a building shares, in metres. */
export interface FloorLayout {
  readonly width: number;
  readonly depth: number;
  /** Where rooms are cut: the whole footprint, or what lies on either side of the corridor. */
  readonly parts: readonly MetreRect[];
  readonly corridor: MetreRect | null;
  /** Beside one wall of the corridor, so that people can pass. */
  readonly stairs: MetreRect | null;
}

const SHORTEST_SIDE = 2;
const SHORTEST_CORRIDOR = 6.5;
/** Room for a door between the stairs and the end of the corridor. */
const LANDING = 1.3;

export function planLayout(rng: Rng, type: BuildingType, floors: number, mostRooms: number): FloorLayout {
  const hasCorridor = type.corridor || floors > 1 || mostRooms >= 7;
  const across = { scifi: 1.8, academy: 2.4, fantasy: 2, modern: 2 }[type.genre];
  const area = Math.max(30, mostRooms * type.roomArea);
  const wished = Math.sqrt(area * rng.range(...type.aspect));
  if (!hasCorridor) {
    const [width, depth] = [clamp(snap(wished), 6, 60), clamp(snap(area / wished), 6, 60)];
    return { width, depth, parts: [{ x: 0, y: 0, width, depth }], corridor: null, stairs: null };
  }
  // The rooms on one side of the corridor are deep enough for everything that may stand there, on the other for the hall.
  const [plain, grand] = [leastDepth(everyday(type)), leastDepth(type.required.ground)];
  // Where they were deeper than that, some rooms would lie behind others.
  const deepest = Math.max(plain + grand, 2.3 * Math.sqrt(type.roomArea));
  const room = snap(clamp(area / wished, across + plain + grand, across + deepest));
  const along = clamp(snap(area / room), SHORTEST_CORRIDOR, 60);
  const isUpright = along < 1.3 * room && rng.chance(0.4);
  const [width, depth] = isUpright ? [room, along] : [along, room];
  const start = clamp(snap((room - across) / 2 + rng.range(-0.8, 0.8)), plain, room - across - grand);
  const lying = (from: number, to: number, first = 0, last = along): MetreRect =>
    isUpright
      ? { x: from, y: first, width: to - from, depth: last - first }
      : { x: first, y: from, width: last - first, depth: to - from };
  return {
    width,
    depth,
    parts: [lying(0, start), lying(start + across, room)],
    corridor: lying(start, start + across),
    stairs: floors > 1 ? lying(start + 0.1, start + 1.1, LANDING, LANDING + 3) : null,
  };
}

/** Shares the floor out by chance, and gives each room the space that it needs beside the others. */
export function cutRooms(rng: Rng, { parts, corridor }: FloorLayout, kinds: readonly RoomKind[]): RoomBox[] {
  const unit = shareOf(kinds) / parts.reduce((sum, part) => sum + areaOf(part), 0);
  const cutsWidth = corridor && corridor.width > corridor.depth;
  let left = rng.shuffle(kinds);
  return parts.flatMap((part, index) => {
    const after = parts.length - index - 1;
    let count = after === 0 ? left.length : 1;
    const most = rng.range(0.9, 1.4) * unit * areaOf(part);
    while (count < left.length - after && shareOf(left.slice(0, count + 1)) < most) count += 1;
    const own = left.slice(0, count);
    left = left.slice(count);
    return cut(rng, part, own, cutsWidth);
  });
}

function everyday({ required, pool }: BuildingType): RoomKind[] {
  return [...required.upper, ...pool.ground.map(([kind]) => kind), ...pool.upper.map(([kind]) => kind)];
}

function leastDepth(kinds: readonly RoomKind[]): number {
  return Math.max(3, ...kinds.map((kind) => Math.ceil(2 * roomMin(kind)) / 2));
}

function areaOf({ width, depth }: MetreRect): number {
  return width * depth;
}

/** The nearest multiple of the step; halves go up. */
export function snap(value: number, step = 0.5): number {
  return Math.round(value / step) * step;
}

/** Beside a corridor all cuts go across it, so that each room has its door there. */
function cut(rng: Rng, rect: MetreRect, kinds: readonly RoomKind[], cutsWidth: boolean | null): RoomBox[] {
  const { x, y, width, depth } = rect;
  const [kind = "closet"] = kinds;
  const [canSplitWidth, canSplitDepth] = [width >= 2 * SHORTEST_SIDE, depth >= 2 * SHORTEST_SIDE];
  if (kinds.length <= 1 || !(canSplitWidth || canSplitDepth)) return [{ rect, kind }];
  const prefersWidth = cutsWidth ?? (width > 1.3 * depth || (width >= 0.77 * depth && rng.chance(0.5)));
  const splitsWidth = canSplitWidth && (!canSplitDepth || prefersWidth);
  const side = splitsWidth ? width : depth;
  const first = clamp(Math.round(kinds.length * rng.range(0.3, 0.7)), 1, kinds.length - 1);
  const [these, those] = [kinds.slice(0, first), kinds.slice(first)];
  const at = clamp(snap((side * shareOf(these)) / shareOf(kinds)), SHORTEST_SIDE, side - SHORTEST_SIDE);
  const [piece, rest]: [MetreRect, MetreRect] = splitsWidth
    ? [
        { x, y, width: at, depth },
        { x: x + at, y, width: width - at, depth },
      ]
    : [
        { x, y, width, depth: at },
        { x, y: y + at, width, depth: depth - at },
      ];
  return [...cut(rng, piece, these, cutsWidth), ...cut(rng, rest, those, cutsWidth)];
}

/** A room that leads to others takes about three times the space of a bath. */
function shareOf(kinds: readonly RoomKind[]): number {
  return kinds.reduce((sum, kind) => sum + (isOpenRoom(kind) ? 1.3 : 1) * (0.35 + 0.13 * roomRank(kind)), 0);
}
