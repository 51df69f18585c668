/*
 * Builds a round tower floor by floor, in metres, on a plan that shares one ring and one staircase
 * position throughout. Furniture is first placed in a square that fits inside the circle, then
 * pushed out to the curved wall, and windows go last because they must avoid the pieces where they
 * finally stand. Every draw comes from the same generator, so changing their order changes the
 * tower for a given seed.
 */
import { ellipsePoints } from "../plan/outlines";
import type { Point } from "../sketch/canvas";
import { distance } from "../sketch/geometry";
import type { BuildingType } from "./buildingTypes";
import { snap } from "./floorLayout";
import { backOf, Furnisher, INSET, type MetreRect, type PlacedPiece, sizeOf, TOWARDS } from "./furnisher";
import { furnishRoom } from "./furnishRoom";
import { type GeneratedBuilding, PlanBuilder } from "./planBuilder";
import { frameFor, onCanvas } from "./planFrame";
import { type RoomKind, roomMaterial, roomName } from "./rooms";
import type { Rng, Weighted } from "./seededRand";

// biome-ignore format: a table reads better in rows
const MIDDLE_FLOORS: readonly Weighted<RoomKind>[] = [["bedroom", 3], ["library", 2], ["workshop", 1], ["lab", 1]];

/** A round tower with one room on each floor. */
export function generateTower(rng: Rng, type: BuildingType, floors: number, seed: string): GeneratedBuilding {
  const size = snap(rng.range(6.5, 9.5));
  const middle = size / 2;
  const frame = frameFor(size, size, "bare");
  const plan = new PlanBuilder(frame);
  const ring = ellipsePoints(onCanvas(frame, [0, 0]), onCanvas(frame, [size, size]));
  const stairs = { x: middle + 0.12 * size, y: middle - 1.3, width: 1.1, depth: 2.6 };
  const door: Point = [middle, size];
  for (let index = 0; index < floors; index++) {
    const [isGround, isTop] = [index === 0, index === floors - 1];
    // Ground is asked first, so a tower with a single floor gets a hall. Only floors in between
    // draw a kind.
    const kind = isGround ? "hall" : isTop ? "study" : rng.weighted(MIDDLE_FLOORS);
    plan.startFloor(index, type.floorName(index, floors));
    const material = isGround ? "stone" : roomMaterial(kind, type.genre);
    plan.room({ name: roomName(kind, type.genre), points: ring, material, smooth: true });
    plan.wall(ring, 0.4, true);
    if (isGround) plan.opening({ at: door, angle: 180, kind: "double", flip: false });
    plan.stairs(stairs, isTop);
    // At a size of 8 the side is 5.36, so the corners lie 3.79 from the middle, within the radius
    // of 4.
    const side = size / Math.SQRT2 - 0.3;
    const room = { x: middle - side / 2, y: middle - side / 2, width: side, depth: side };
    const furnisher = new Furnisher(room, { doors: isGround ? [door] : [], windows: [], reserved: [stairs] }, rng);
    furnishRoom(kind, furnisher, type.genre);
    const pieces = furnisher.items.map((piece) => {
      const moved = againstRound(piece, room, middle);
      // On the ground floor, a piece that would end up within 2 metres of the door stays where it
      // was.
      return isGround && distance([moved.x, moved.y], door) < 2 ? piece : moved;
    });
    for (const piece of pieces) plan.furniture(piece);
    for (const angle of windowAngles(rng, index)) {
      const turn = (angle * Math.PI) / 180;
      const at: Point = [middle + middle * Math.cos(turn), middle + middle * Math.sin(turn)];
      // A blocked window is dropped, not moved, so a floor may have fewer than were drawn.
      const isBlocked = (isGround && distance(at, door) < 1.6) || pieces.some(({ x, y }) => distance(at, [x, y]) < 1.1);
      if (!isBlocked) plan.opening({ at, angle: angle + 90, kind: "window", flip: false });
    }
  }
  return { data: plan.finish(seed), name: type.name, roomsPerFloor: Array.from({ length: floors }, () => 1) };
}

/** What stands at a side of the square in a round room moves on to the wall, until its corners touch it. */
function againstRound(piece: PlacedPiece, square: MetreRect, middle: number): PlacedPiece {
  const [right, down] = TOWARDS[backOf(piece)];
  const [width, depth] = sizeOf(piece);
  const [along, thick] = right === 0 ? [width, depth] : [depth, width];
  // Measured towards the piece's back, so the sums below serve all four sides.
  const [fromMiddle, aside] =
    right === 0 ? [(piece.y - middle) * down, piece.x - middle] : [(piece.x - middle) * right, piece.y - middle];
  const isAtSide = fromMiddle + thick / 2 > square.width / 2 - INSET - 0.02;
  const wall = middle - 0.3;
  // Pythagoras for the corner farther aside: with wall 3.7, a centred piece 1 long and 0.5 thick
  // reaches 3.67 - 0.25 = 3.42. If that corner has no room at all, the root is 0 and the piece
  // stays.
  const reach = Math.sqrt(Math.max(0, wall ** 2 - (Math.abs(aside) + along / 2) ** 2)) - thick / 2;
  const further = isAtSide ? Math.max(0, reach - fromMiddle) : 0;
  return { ...piece, x: piece.x + right * further, y: piece.y + down * further };
}

/** Degrees from the east towards the south. On every other floor they stand a little further round. */
function windowAngles(rng: Rng, floor: number): number[] {
  const count = rng.int(3, 5);
  const start = rng.range(0, 60) + (floor % 2) * 20;
  return Array.from({ length: count }, (_, index) => start + (360 * index) / count);
}
