import { clamp } from "../sketch/canvas";
import type { BuildingType } from "./buildingTypes";
import type { MetreRect } from "./furnisher";
import { type RoomKind, roomMin } from "./rooms";
import type { Rng } from "./seededRand";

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

const SHORTEST_SIDE = 2.5;
/** Room for a door between the stairs and the end of the corridor. */
const LANDING = 1.3;

export function planLayout(rng: Rng, type: BuildingType, floors: number, mostRooms: number): FloorLayout {
  const hasCorridor = type.corridor || floors > 1 || mostRooms >= 7;
  const across = { scifi: 1.8, academy: 2.4, fantasy: 2, modern: 2 }[type.genre];
  const area = Math.max(30, mostRooms * type.roomArea);
  // The rooms on one side of the corridor are deep enough for everything that may stand there, on the other for the hall.
  const [plain, grand] = [leastDepth(everyday(type)), leastDepth(type.required.ground)];
  const least = hasCorridor ? plain + across + grand : 6;
  const wished = snap(Math.sqrt(area * rng.range(...type.aspect)));
  const width = clamp(wished, least, 60);
  const depth = clamp(snap(area / wished), least, 60);
  if (!hasCorridor) {
    return { width, depth, parts: [{ x: 0, y: 0, width, depth }], corridor: null, stairs: null };
  }
  const isUpright = depth > width;
  const [along, room] = isUpright ? [depth, width] : [width, depth];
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

/** Each part gets rooms by its size. One that is too small to cut gives fewer. */
export function cutRooms(rng: Rng, { parts }: FloorLayout, count: number): MetreRect[] {
  const total = parts.reduce((sum, part) => sum + areaOf(part), 0);
  let left = count;
  return parts.flatMap((part, index) => {
    const after = parts.length - index - 1;
    const share = after === 0 ? left : clamp(Math.round((count * areaOf(part)) / total), 1, Math.max(1, left - after));
    left -= share;
    return cut(rng, part, share);
  });
}

function everyday({ required, pool }: BuildingType): RoomKind[] {
  return [...required.upper, ...pool.ground.map(([kind]) => kind), ...pool.upper.map(([kind]) => kind)];
}

function leastDepth(kinds: readonly RoomKind[]): number {
  return Math.max(3, ...kinds.map((kind) => Math.ceil(2 * roomMin(kind)) / 2));
}

export function areaOf({ width, depth }: MetreRect): number {
  return width * depth;
}

/** The nearest multiple of the step; halves go up. */
export function snap(value: number, step = 0.5): number {
  return Math.round(value / step) * step;
}

function cut(rng: Rng, rect: MetreRect, count: number): MetreRect[] {
  const { x, y, width, depth } = rect;
  const [canSplitWidth, canSplitDepth] = [width >= 2 * SHORTEST_SIDE, depth >= 2 * SHORTEST_SIDE];
  if (count <= 1 || !(canSplitWidth || canSplitDepth)) return [rect];
  const prefersWidth = width > 1.15 * depth || (width >= 0.87 * depth && rng.chance(0.5));
  const splitsWidth = canSplitWidth && (!canSplitDepth || prefersWidth);
  const side = splitsWidth ? width : depth;
  const first = clamp(Math.round(count * rng.range(0.4, 0.6)), 1, count - 1);
  const at = clamp(snap(side * (first / count) * rng.range(0.94, 1.06)), SHORTEST_SIDE, side - SHORTEST_SIDE);
  const pieces: [MetreRect, MetreRect] = splitsWidth
    ? [
        { x, y, width: at, depth },
        { x: x + at, y, width: width - at, depth },
      ]
    : [
        { x, y, width, depth: at },
        { x, y: y + at, width, depth: depth - at },
      ];
  return [...cut(rng, pieces[0], first), ...cut(rng, pieces[1], count - first)];
}
