/*
 * Places a room's name on free ground outside the house and joins it to the room with a leader.
 * Every free block is paired with points on the room's free floor, and the pair with the lowest
 * score wins. The chosen ground is then marked as taken in the shared outside grid, so the order
 * in which rooms are named decides who gets the nearest place.
 */
import { pointInPolygon } from "../../magic/outlines";
import type { Point } from "../../sketch/canvas";
import { centroid, distance } from "../../sketch/geometry";
import type { Room } from "../planItems";
import { CELL, type FloorGrid } from "./floorGrid";
import { cellsOf } from "./nameInside";
import type { RoomName } from "./roomName";

const LONGEST_LEADER = 500;
const MOST_TARGETS = 24;
/** The ground around a house is wide, and so is a name: every third square is near enough. */
const STEP = 3;

/** On the ground around the house, with a line that crosses no other room. Takes that ground. */
export function nameOutside(
  room: Room,
  others: readonly Room[],
  floor: FloorGrid,
  outside: FloorGrid,
  size: number,
): RoomName | undefined {
  const middle = centroid(room.points);
  const targets = targetsIn(floor, middle);
  const cells = cellsOf([room.name], size);
  const [wide, high] = [cells[0] + 2, cells[1] + 1];
  const half: Point = [(wide * CELL) / 2, (high * CELL) / 2];
  let best: RoomName | undefined;
  // Starting at the limit rejects any place that scores 500 or more, so the result may be
  // undefined.
  let shortest = LONGEST_LEADER;
  for (const [column, row] of outside.freeBlocks(wide, high, STEP)) {
    const [x, y] = outside.middleOf(column, row, wide, high);
    const aside = Math.min(Math.abs(x - middle[0]), Math.abs(y - middle[1]));
    for (const to of targets) {
      const from = edgeTowards([x, y], half, to);
      const slant = Math.min(Math.abs(from[0] - to[0]), Math.abs(from[1] - to[1]));
      // Slanted leaders and names off the room's axes cost extra: 30 across and 40 down with an
      // aside of 10 scores 50 + (30 + 10) / 2 = 70.
      const length = distance(from, to) + (slant + aside) / 2;
      // The cheap comparison comes first, so rooms are tested only for a leader that would win.
      if (length >= shortest || crosses(others, from, to)) continue;
      [best, shortest] = [{ lines: [room.name], size, lineHeight: size, x, y, leader: [from, to] }, length];
    }
  }
  if (best) takeAround(outside, best, half);
  return best;
}

function takeAround(outside: FloorGrid, { x, y }: RoomName, [halfWidth, halfHeight]: Point): void {
  outside.take({
    left: x - halfWidth - 6,
    right: x + halfWidth + 6,
    top: y - halfHeight - 4,
    bottom: y + halfHeight + 4,
  });
}

/** Free floor, where the end of a line is seen. */
function targetsIn(floor: FloorGrid, middle: Point): readonly Point[] {
  const free = [...floor.freeBlocks(7, 7, STEP)].map(([column, row]) => floor.middleOf(column, row, 7, 7));
  // 50 free blocks give a step of 3 and 17 targets. With none the step is 0, but then the middle
  // is used instead.
  const each = Math.ceil(free.length / MOST_TARGETS);
  return free.length > 0 ? free.filter((_, i) => i % each === 0) : [middle];
}

function edgeTowards([x, y]: Point, [halfWidth, halfHeight]: Point, to: Point): Point {
  // A target above or below the name gets an upright line, any other one starts at the middle of a
  // side.
  return Math.abs(to[0] - x) < halfWidth
    ? [to[0], y + Math.sign(to[1] - y) * halfHeight]
    : [x + Math.sign(to[0] - x) * halfWidth, y];
}

function crosses(rooms: readonly Room[], [ax, ay]: Point, [bx, by]: Point): boolean {
  // Both ends are among the 21 points. Leaders that get here are shorter than 500, so the points
  // lie less than 25 units apart.
  const steps = Array.from({ length: 21 }, (_, i): Point => [ax + (i / 20) * (bx - ax), ay + (i / 20) * (by - ay)]);
  return rooms.some(({ points }) => steps.some((step) => pointInPolygon(step, points)));
}
