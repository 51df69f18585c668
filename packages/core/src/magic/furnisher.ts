import { DEFAULT_OPENING_M, FURNITURE_SIZE, type FurnitureKind } from "../furniture/furniture";
import type { Point } from "../sketch/canvas";
import type { Rng } from "./seededRand";

/** In metres from the north-west corner of the building, x to the east and y to the south. */
export interface MetreRect {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly depth: number;
}

export type Side = "n" | "e" | "s" | "w";
export type RightAngle = 0 | 90 | 180 | 270;

/** A piece has its back to that side. Chairs turn it away from their table. */
export const SIDE_ANGLE: Readonly<Record<Side, RightAngle>> = { n: 0, e: 90, s: 180, w: 270 };
const SIDES = ["n", "e", "s", "w"] as const;
/** Steps to the right and down. */
export const TOWARDS: Readonly<Record<Side, Point>> = { n: [0, -1], e: [1, 0], s: [0, 1], w: [-1, 0] };
/** The side from which a piece is used. */
const FRONT: Readonly<Record<RightAngle, Side>> = { 0: "s", 90: "w", 180: "n", 270: "e" };

/** Along the walls. */
export const INSET = 0.12;
/** Nothing stands nearer to a door. */
const DOOR_CLEAR = 0.9;
const CHAIR_GAP = 0.3;
const TOLERANCE = 1e-6;

export interface PlacedPiece {
  readonly kind: FurnitureKind;
  readonly x: number;
  readonly y: number;
  readonly angle: RightAngle;
  /** A factor on its usual size. */
  readonly scale: number;
}

/** What furniture keeps off, in metres. */
export interface Surroundings {
  readonly doors: readonly Point[];
  readonly windows: readonly Point[];
  readonly reserved?: readonly MetreRect[];
}

/** Would darken a room in front of a window. */
// biome-ignore format: a word list reads better in rows
const HIGH: readonly FurnitureKind[] = [
  "wardrobe", "bookshelf", "shelf", "pantry", "wine_rack", "fireplace", "oven", "mirror", "screen",
];
const HALF_WINDOW = DEFAULT_OPENING_M.window / 2;
/** What a room is for may be this much smaller. */
const SIZES = [1, 0.85, 0.7] as const;

/** Places furniture in one room. What doesn't fit is left out. */
export class Furnisher {
  readonly items: PlacedPiece[] = [];
  private readonly taken: MetreRect[];

  constructor(
    readonly room: MetreRect,
    private readonly around: Surroundings,
    readonly rng: Rng,
  ) {
    this.taken = [...(around.reserved ?? [])];
  }

  /** Square metres. */
  get area(): number {
    return this.room.width * this.room.depth;
  }

  at(kind: FurnitureKind, [x, y]: Point, angle: RightAngle = 0, clearance = 0.08, scale = 1): boolean {
    const piece = { kind, x, y, angle, scale };
    const box = boxOf(piece);
    if (!this.fits(box) || (HIGH.includes(kind) && this.isBeforeWindow(box))) return false;
    this.items.push(piece);
    this.taken.push(grown(box, clearance / 2));
    return true;
  }

  center(kind: FurnitureKind, angle: RightAngle = 0, [dx, dy]: Point = [0, 0]): boolean {
    return this.at(kind, this.spot(0.5, 0.5, [dx, dy]), angle);
  }

  /** A point at these parts of the room's width and depth. */
  spot(alongWidth: number, alongDepth: number, [dx, dy]: Point = [0, 0]): Point {
    const { x, y, width, depth } = this.room;
    return [x + width * alongWidth + dx, y + depth * alongDepth + dy];
  }

  /** Against a wall, at a part of its length from the west or north end, or wherever there is room. */
  wall(kind: FurnitureKind, side?: Side, along?: number, scale = 1): boolean {
    for (const wall of side ? [side] : this.rng.shuffle(SIDES)) {
      const start = along ?? this.rng.range(0, 1);
      for (let step = 0; step < 12; step++) {
        const spot = this.againstWall(kind, wall, (start + (5 * step) / 12) % 1, scale);
        if (!spot) break;
        if (this.at(kind, spot, SIDE_ANGLE[wall], 0.08, scale)) return true;
      }
    }
    return false;
  }

  /** What the room is for: the first of these that fits against a wall, smaller if need be. */
  need(...kinds: readonly FurnitureKind[]): boolean {
    return SIZES.some((scale) => kinds.some((kind) => this.wall(kind, undefined, undefined, scale)));
  }

  /** Where the room is free and nearest to its middle, turned or smaller if need be. */
  table(kind: FurnitureKind, angle: RightAngle = 0): boolean {
    const turned = angle === 0 ? 90 : 0;
    return SIZES.some((scale) =>
      [angle, turned].some((way) =>
        AROUND_MIDDLE.some((away) => this.at(kind, this.spot(0.5, 0.5, away), way as RightAngle, 0.08, scale)),
      ),
    );
  }

  many(kind: FurnitureKind, count: number): void {
    for (let left = count; left > 0; left--) this.wall(kind);
  }

  /** Next to a piece, with its back to the same wall. */
  beside(kind: FurnitureKind, direction: 1 | -1 = 1, piece = this.items.at(-1)): boolean {
    if (!piece) return false;
    const [width, depth] = sizeOf(piece);
    const [ownWidth, ownDepth] = sizeOf({ kind, angle: piece.angle, scale: 1 });
    const isAcross = piece.angle === 0 || piece.angle === 180;
    const away = direction * (0.03 + (isAcross ? width + ownWidth : depth + ownDepth) / 2);
    const back = (isAcross ? depth - ownDepth : width - ownWidth) / 2;
    const [right, down] = TOWARDS[backOf(piece)];
    const at: Point = isAcross ? [piece.x + away, piece.y + down * back] : [piece.x + right * back, piece.y + away];
    return this.at(kind, at, piece.angle);
  }

  /** A chair at the front of the last piece, for whoever works there. */
  seat(): boolean {
    const piece = this.items.at(-1);
    return piece !== undefined && this.chairAt(piece, FRONT[piece.angle], 0);
  }

  chairsAround(perLongSide: number, ends = true): void {
    const table = this.items.at(-1);
    if (!table) return;
    const [width, depth] = sizeOf(table);
    const [long, short] = width >= depth ? (["ns", "we"] as const) : (["we", "ns"] as const);
    for (let index = 0; index < perLongSide; index++) {
      const aside = ((index + 0.5) / perLongSide - 0.5) * Math.max(width, depth);
      for (const side of long) this.chairAt(table, side as Side, aside);
    }
    if (ends) for (const side of short) this.chairAt(table, side as Side, 0);
  }

  chairsRound(count = 4): void {
    const table = this.items.at(-1);
    if (table) for (const side of SIDES.slice(0, count)) this.chairAt(table, side, 0);
  }

  private chairAt(table: PlacedPiece, side: Side, aside: number): boolean {
    const [width, depth] = sizeOf(table);
    const [right, down] = TOWARDS[side];
    const x = table.x + right * (width / 2 + CHAIR_GAP) + Math.abs(down) * aside;
    const y = table.y + down * (depth / 2 + CHAIR_GAP) + Math.abs(right) * aside;
    return this.at("chair", [x, y], SIDE_ANGLE[side], 0.02);
  }

  private againstWall(kind: FurnitureKind, side: Side, part: number, scale: number): Point | null {
    const { x, y, width, depth } = this.room;
    const [ownWidth, ownDepth] = sizeOf({ kind, angle: SIDE_ANGLE[side], scale });
    const isAcross = side === "n" || side === "s";
    const free = (isAcross ? width - ownWidth : depth - ownDepth) - 2 * INSET;
    if (free < 0) return null;
    const alongX = x + INSET + ownWidth / 2 + free * part;
    const alongY = y + INSET + ownDepth / 2 + free * part;
    const spots: Record<Side, Point> = {
      n: [alongX, y + INSET + ownDepth / 2],
      s: [alongX, y + depth - INSET - ownDepth / 2],
      w: [x + INSET + ownWidth / 2, alongY],
      e: [x + width - INSET - ownWidth / 2, alongY],
    };
    return spots[side];
  }

  private fits(box: MetreRect): boolean {
    return (
      isWithin(box, grown(this.room, TOLERANCE - INSET)) &&
      !this.taken.some((other) => overlaps(box, other)) &&
      this.around.doors.every((door) => distanceToBox(door, box) >= DOOR_CLEAR - TOLERANCE)
    );
  }

  private isBeforeWindow(box: MetreRect): boolean {
    return this.around.windows.some((window) => distanceToBox(window, box) < HALF_WINDOW);
  }
}

/** From the middle of a room outwards, a quarter of a metre apart. */
const AROUND_MIDDLE: readonly Point[] = Array.from({ length: 17 * 17 }, (_, place): Point => {
  return [((place % 17) - 8) / 4, (Math.floor(place / 17) - 8) / 4];
}).sort((a, b) => Math.hypot(...a) - Math.hypot(...b));

export function sizeOf({ kind, angle, scale }: Pick<PlacedPiece, "kind" | "angle" | "scale">): Point {
  const [width, length] = FURNITURE_SIZE[kind];
  return angle === 90 || angle === 270 ? [scale * length, scale * width] : [scale * width, scale * length];
}

function boxOf(piece: PlacedPiece): MetreRect {
  const { x, y } = piece;
  const [width, depth] = sizeOf(piece);
  return { x: x - width / 2, y: y - depth / 2, width, depth };
}

export function grown({ x, y, width, depth }: MetreRect, by: number): MetreRect {
  return { x: x - by, y: y - by, width: width + 2 * by, depth: depth + 2 * by };
}

function isWithin(inner: MetreRect, outer: MetreRect): boolean {
  return (
    inner.x >= outer.x &&
    inner.y >= outer.y &&
    inner.x + inner.width <= outer.x + outer.width &&
    inner.y + inner.depth <= outer.y + outer.depth
  );
}

/** Pieces may touch, and a little more: chairs slide under tables. */
function overlaps(a: MetreRect, b: MetreRect): boolean {
  const shared = (start: number, length: number, otherStart: number, otherLength: number) =>
    Math.min(start + length, otherStart + otherLength) - Math.max(start, otherStart);
  return shared(a.x, a.width, b.x, b.width) > 0.02 && shared(a.y, a.depth, b.y, b.depth) > 0.02;
}

/** The side that a piece turns its back to. */
export function backOf({ angle }: PlacedPiece): Side {
  return SIDES[angle / 90] ?? "n";
}

export function distanceToBox([x, y]: Point, box: MetreRect): number {
  const away = (value: number, start: number, length: number) => Math.max(start - value, 0, value - start - length);
  return Math.hypot(away(x, box.x, box.width), away(y, box.y, box.depth));
}
