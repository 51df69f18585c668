import { FURNITURE_SIZE, type FurnitureKind } from "../furniture/furniture";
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
/** The side from which a piece is used. */
const FRONT: Readonly<Record<RightAngle, Side>> = { 0: "s", 90: "w", 180: "n", 270: "e" };

/** Along the walls. */
const INSET = 0.12;
/** Nothing stands nearer to a door. */
const DOOR_CLEAR = 0.9;
const CHAIR_GAP = 0.3;
const TOLERANCE = 1e-6;

export interface PlacedPiece {
  readonly kind: FurnitureKind;
  readonly x: number;
  readonly y: number;
  readonly angle: RightAngle;
}

/** Places furniture in one room. What doesn't fit is left out. */
export class Furnisher {
  readonly items: PlacedPiece[] = [];
  private readonly taken: MetreRect[];

  constructor(
    readonly room: MetreRect,
    private readonly doors: readonly Point[],
    readonly rng: Rng,
    reserved: readonly MetreRect[] = [],
  ) {
    this.taken = [...reserved];
  }

  /** Square metres. */
  get area(): number {
    return this.room.width * this.room.depth;
  }

  at(kind: FurnitureKind, [x, y]: Point, angle: RightAngle = 0, clearance = 0.08): boolean {
    const box = boxOf(kind, [x, y], angle);
    if (!this.fits(box)) return false;
    this.items.push({ kind, x, y, angle });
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
  wall(kind: FurnitureKind, side?: Side, along?: number): boolean {
    for (const wall of side ? [side] : this.rng.shuffle(SIDES)) {
      for (let attempt = 0; attempt < 4; attempt++) {
        const part = attempt === 0 && along !== undefined ? along : this.rng.range(0.08, 0.92);
        const spot = this.againstWall(kind, wall, part);
        if (!spot) break;
        if (this.at(kind, spot, SIDE_ANGLE[wall])) return true;
      }
    }
    return false;
  }

  many(kind: FurnitureKind, count: number): void {
    for (let left = count; left > 0; left--) this.wall(kind);
  }

  /** Next to a piece, with the same side to the wall. */
  beside(kind: FurnitureKind, direction: 1 | -1 = 1, piece = this.items.at(-1)): boolean {
    if (!piece) return false;
    const [width, depth] = sizeOf(piece.kind, piece.angle);
    const [ownWidth, ownDepth] = sizeOf(kind, piece.angle);
    const isAcross = piece.angle === 0 || piece.angle === 180;
    const away = direction * (0.03 + (isAcross ? width + ownWidth : depth + ownDepth) / 2);
    return this.at(kind, isAcross ? [piece.x + away, piece.y] : [piece.x, piece.y + away], piece.angle);
  }

  /** A chair at the front of the last piece, for whoever works there. */
  seat(): boolean {
    const piece = this.items.at(-1);
    return piece !== undefined && this.chairAt(piece, FRONT[piece.angle], 0);
  }

  chairsAround(perLongSide: number, ends = true): void {
    const table = this.items.at(-1);
    if (!table) return;
    const [width, depth] = sizeOf(table.kind, table.angle);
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
    const [width, depth] = sizeOf(table.kind, table.angle);
    const [right, down] = { n: [0, -1], e: [1, 0], s: [0, 1], w: [-1, 0] }[side] as [number, number];
    const x = table.x + right * (width / 2 + CHAIR_GAP) + Math.abs(down) * aside;
    const y = table.y + down * (depth / 2 + CHAIR_GAP) + Math.abs(right) * aside;
    return this.at("chair", [x, y], SIDE_ANGLE[side], 0.02);
  }

  private againstWall(kind: FurnitureKind, side: Side, part: number): Point | null {
    const { x, y, width, depth } = this.room;
    const [ownWidth, ownDepth] = sizeOf(kind, SIDE_ANGLE[side]);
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
      this.doors.every((door) => distanceToBox(door, box) >= DOOR_CLEAR - TOLERANCE)
    );
  }
}

function sizeOf(kind: FurnitureKind, angle: RightAngle): Point {
  const [width, length] = FURNITURE_SIZE[kind];
  return angle === 90 || angle === 270 ? [length, width] : [width, length];
}

function boxOf(kind: FurnitureKind, [x, y]: Point, angle: RightAngle): MetreRect {
  const [width, depth] = sizeOf(kind, angle);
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

export function distanceToBox([x, y]: Point, box: MetreRect): number {
  const away = (value: number, start: number, length: number) => Math.max(start - value, 0, value - start - length);
  return Math.hypot(away(x, box.x, box.width), away(y, box.y, box.depth));
}
