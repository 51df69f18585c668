import { pointInPolygon } from "../../magic/outlines";
import { SKETCH_H, SKETCH_W } from "../../sketch/canvas";
import type { Floor } from "../plan";
import type { Room } from "../planItems";
import { FloorGrid } from "./floorGrid";
import { nameInside, nameOverThings } from "./nameInside";
import { nameOutside } from "./nameOutside";
import { boundsOf, type Obstacle, obstaclesOn, sidesOf, takeGround } from "./obstacles";
import type { RoomName } from "./roomName";
import { shortened, waysToBreak } from "./wordings";

/** Twelve pixels where the sheet is as wide as in an ordinary window. */
const SMALLEST = 24;
const LARGER = [36, 32, 28];

/**
 * Finds where the names of a floor's rooms can be read, all of them in one size: on free floor near the middle, else on more
 * lines, then shortened, then outside with a line into the room. This takes 20 ms for a house, so keep it.
 */
export function nameRooms(floor: Floor, widthMeters: number): ReadonlyMap<string, RoomName> {
  const obstacles = obstaclesOn(floor, widthMeters);
  const wall = Math.max(0, ...floor.walls.map(({ thickness }) => thickness));
  const rooms = floor.rooms
    .filter(({ name }) => name)
    .map((room) => ({ room, free: freeFloor(room, obstacles, wall) }));
  const wholeAt = (size: number) => rooms.map(({ room, free }) => nameInside(free, waysToBreak(room.name), size));
  const smallest = wholeAt(SMALLEST);
  const most = smallest.filter(Boolean).length;
  // The largest size at which as many names stand free as at the smallest.
  const size = LARGER.find((each) => wholeAt(each).filter(Boolean).length >= most) ?? SMALLEST;
  const whole = size === SMALLEST ? smallest : wholeAt(size);

  const names = new Map<string, RoomName>();
  for (const [index, { room, free }] of rooms.entries()) {
    const name = whole[index] ?? nameInside(free, shortened(room.name).flatMap(waysToBreak), size) ?? smallest[index];
    if (name) names.set(room.id, name);
  }
  const unnamed = rooms.filter(({ room }) => !names.has(room.id));
  const outside = unnamed.length > 0 ? groundAround(floor.rooms, obstacles, wall) : undefined;
  for (const { room, free } of unnamed) {
    const others = floor.rooms.filter((other) => other !== room);
    const ways = [room.name, ...shortened(room.name)].flatMap(waysToBreak);
    const name = (outside && nameOutside(room, others, free, outside, size)) ?? nameOverThings(free, ways, size);
    if (name) names.set(room.id, name);
  }
  return names;
}

function freeFloor(room: Room, obstacles: readonly Obstacle[], wall: number): FloorGrid {
  const bounds = boundsOf(room.points);
  const grid = new FloorGrid(bounds);
  grid.take(bounds, (at) => !pointInPolygon(at, room.points));
  for (const side of sidesOf(room)) takeGround(grid, side, wall / 2 + 3);
  for (const obstacle of obstacles) takeGround(grid, obstacle, 3);
  return grid;
}

function groundAround(rooms: readonly Room[], obstacles: readonly Obstacle[], wall: number): FloorGrid {
  const grid = new FloorGrid({ left: 0, top: 0, right: SKETCH_W, bottom: SKETCH_H });
  for (const room of rooms) {
    grid.take(boundsOf(room.points), (at) => pointInPolygon(at, room.points));
    for (const side of sidesOf(room)) takeGround(grid, side, wall + 4);
  }
  for (const obstacle of obstacles) takeGround(grid, obstacle, 4);
  return grid;
}
