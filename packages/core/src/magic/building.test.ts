/*
 * Generates six buildings of each type, from its fewest rooms to its most, and checks that people
 * could use them: ways through, stairs, furniture, windows. The first three tests share `plans`,
 * built once when the module loads, and the last two generate their own. Seeds are fixed, so a
 * failure comes back at each run, and `house` names the building in the message. Distances are
 * given in metres and multiplied by `units`, the plan units in a metre.
 */
import { expect, test } from "vitest";
import { FURNITURE_COLOR } from "../furniture/furniture";
import { itemColor } from "../plan/measures";
import type { Floor } from "../plan/plan";
import type { Opening, Room } from "../plan/planItems";
import { bounds, type Point } from "../sketch/canvas";
import { generateBuilding } from "./building";
import { BUILDING_TYPES } from "./buildingTypes";

const plans = BUILDING_TYPES.flatMap((type) =>
  [0, 1, 2, 3, 4, 5].map((variant) => {
    const [[leastRooms, mostRooms], [leastFloors, mostFloors]] = [type.rooms, type.floors];
    // Spreads the six variants evenly over the range: 3 to 9 rooms gives 3, 4, 5, 7, 8, 9. The
    // floors cycle instead, so 1 to 2 gives 1, 2, 1, 2, 1, 2.
    const rooms = leastRooms + Math.round(((mostRooms - leastRooms) * variant) / 5);
    const floors = leastFloors + (variant % (mostFloors - leastFloors + 1));
    const building = generateBuilding({ type: type.id, rooms, floors, garden: true, seed: `5-${variant}` });
    return { type, house: `${type.id} ${rooms}/${floors}`, units: 2000 / building.data.widthMeters, ...building };
  }),
);

/**
 * Works on the room's bounding box. With slack 0 the point must lie strictly inside; a little
 * slack lets a door in a shared wall touch the rooms on both sides.
 */
const touches = (room: Room, [x, y]: Point, slack: number) => {
  const { left, top, right, bottom } = bounds(room.points);
  return x > left - slack && x < right + slack && y > top - slack && y < bottom + slack;
};

/** The rooms that can be reached from the first one through doors. */
function reached({ rooms, openings }: Floor, slack: number): Set<Room> {
  const doors = openings.filter(({ kind }) => kind !== "window");
  // The walk starts at the last room of the list. Any room would do, since doors lead both ways
  // and the question is only whether all are joined.
  const seen = new Set(rooms.slice(-1));
  // A Set also visits what is added during its loop, so `seen` is both the queue and the result.
  // Adding a room twice has no effect, which is what ends the walk.
  for (const room of seen) {
    for (const { x, y } of doors.filter((door) => touches(room, [door.x, door.y], slack))) {
      for (const next of rooms.filter((other) => touches(other, [x, y], slack))) seen.add(next);
    }
  }
  return seen;
}

test("every room can be reached, and no door opens against the side of the stairs", () => {
  for (const { data, house, units, type, roomsPerFloor } of plans) {
    expect(data.plan.floors, house).toHaveLength(roomsPerFloor.length);
    for (const [index, floor] of data.plan.floors.entries()) {
      expect(reached(floor, 0.05 * units).size, `${house}, ${floor.name}`).toBe(floor.rooms.length);
      // A door that touches a single room leads outside. The ground floor has exactly one, the
      // floors above none.
      const isOutside = ({ x, y }: Opening) => floor.rooms.filter((room) => touches(room, [x, y], 2)).length === 1;
      const doors = floor.openings.filter(({ kind }) => kind !== "window");
      expect(doors.filter(isOutside), `${house}, ${floor.name}`).toHaveLength(index === 0 ? 1 : 0);
      for (const { x, y, width, length, angle } of floor.stairs) {
        // Stairs turned by 90 degrees swap their sides: width 1 and length 3 then reach 1.5 to
        // each side in x and 0.5 in y.
        const [halfX, halfY] = angle === 90 ? [length / 2, width / 2] : [width / 2, length / 2];
        const blocked = doors.filter(
          (door) => Math.abs(door.x - x) < halfX + 0.3 * units && Math.abs(door.y - y) < halfY + 0.3 * units,
        );
        expect(blocked, `${house}, ${floor.name}`).toEqual([]);
      }
      expect(floor.stairs, house).toHaveLength(roomsPerFloor.length > 1 ? 1 : 0);
    }
    if (!type.tower) expect(data.plan.floors[0]?.items.length, house).toBeGreaterThan(8);
  }
});

test("a room has what it is for, no window is hidden, and nobody passes a bath or a cell on the way to another room", () => {
  // One of the pieces is enough. The first matching pattern decides, and a room that matches none
  // is not checked. `(?! de)` leaves out names that go on with " de", such as "Estudio de".
  const needs: [room: RegExp, pieces: string[]][] = [
    [/^(Dormitorio|Camarote|Celda|Enfermería)/, ["bed_single", "bed_double"]],
    [/^Sala común de la posada/, ["round_table"]],
    [/^(Comedor|Gran comedor|Sala de descanso)/, ["dining_table", "kitchen_table"]],
    [/^(Aula|Despacho|Estudio)(?! de)/, ["desk"]],
    [/^Cocina/, ["stove"]],
    [/^(Baño|Sanitarios)/, ["toilet", "bucket"]],
  ];
  for (const { data, house, units, type } of plans) {
    for (const { name, rooms, openings, items } of data.plan.floors) {
      const floor = `${house}, ${name}`;
      for (const room of rooms) {
        const [, pieces] = needs.find(([kind]) => kind.test(room.name)) ?? [];
        const own = items.filter(({ x, y }) => touches(room, [x, y], 0)).map(({ kind }) => kind);
        if (pieces)
          expect(
            own.some((kind) => pieces.includes(kind)),
            `${floor}: ${room.name}`,
          ).toBe(true);
      }
      const windows = openings.filter(({ kind }) => kind === "window");
      const wardrobes = items.filter(({ kind }) => kind === "wardrobe" || kind === "bookshelf");
      const gaps = wardrobes.flatMap((high) => windows.map(({ x, y }) => Math.hypot(x - high.x, y - high.y) / units));
      // Without tall furniture or windows there are no gaps, and Math.min of nothing is Infinity,
      // so the floor passes.
      expect(Math.min(...gaps), floor).toBeGreaterThan(0.6);
      // Stands after the furniture and window checks because those hold for towers too.
      if (type.tower) continue;
      const isDeadEnd = ({ name }: Room) => /^(Baño|Sanitarios|Celda|Depósito)/.test(name);
      const doors = openings.filter(({ kind }) => kind !== "window");
      // A room with one door cannot lie on the way to another.
      for (const room of rooms.filter(isDeadEnd)) {
        expect(
          doors.filter(({ x, y }) => touches(room, [x, y], 0.05 * units)),
          `${floor}: ${room.name}`,
        ).toHaveLength(1);
      }
    }
  }
});

test("out in space one enters through the airlock, and nothing is made of wood", () => {
  for (const { data, house } of plans.filter(({ type }) => type.genre === "scifi")) {
    const { rooms = [], openings = [], items = [] } = data.plan.floors[0] ?? {};
    const roomsAt = ({ x, y }: Opening) => rooms.filter((room) => touches(room, [x, y], 2)).map(({ name }) => name);
    const ways = openings.filter(({ kind }) => kind !== "window").map(roomsAt);
    // Exactly one door may touch a single room, and that room must be the airlock.
    expect(
      ways.filter(({ length }) => length === 1),
      house,
    ).toEqual([["Esclusa"]]);
    expect(items.map(itemColor), house).not.toContain(FURNITURE_COLOR.crate);
  }
});

test("a home has somewhere to sleep and an inn has its common room, on one floor too", () => {
  // The names of all floors are joined into one text, so the room may be on any floor and a longer
  // name that contains the expected one counts as well.
  const roomsOf = (type: string, rooms: number, floors: number) =>
    Array.from({ length: 12 }, (_, variant) => {
      const { data } = generateBuilding({ type, rooms, floors, garden: false, seed: `2-${variant}` });
      return data.plan.floors.flatMap((floor) => floor.rooms.map(({ name }) => name)).join();
    });
  for (const names of [
    ...roomsOf("fantasy-house", 3, 1),
    ...roomsOf("fantasy-manor", 9, 1),
    ...roomsOf("modern-apartment", 4, 1),
  ]) {
    expect(names).toContain("Dormitorio");
  }
  for (const names of roomsOf("fantasy-inn", 6, 2)) expect(names).toContain("Sala común de la posada");
});

test("the same seed builds the same house, and a garden leaves it as it is", () => {
  const options = { type: "modern-house", rooms: 7, floors: 2, garden: false, seed: "482-3" };
  const bare = generateBuilding(options);
  const green = generateBuilding({ ...options, garden: true });
  expect(generateBuilding(options)).toEqual(bare);
  const [ground, greenGround] = [bare.data.plan.floors[0], green.data.plan.floors[0]];
  expect(ground?.walls[0]?.id).toBe("p-482-3-1");
  // Positions are left out, so the garden may shift the house on the plan. The slice expects the
  // house's own pieces first and in the same order, with those of the garden after them.
  const inside = (floor: Floor | undefined) => ({
    rooms: floor?.rooms.map(({ name, material }) => `${name}: ${material}`),
    pieces: floor?.items.slice(0, ground?.items.length).map(({ kind, angle, scale }) => `${kind} ${angle} ${scale}`),
  });
  expect(inside(greenGround)).toEqual(inside(ground));
  expect(greenGround?.items.length).toBeGreaterThan(ground?.items.length ?? 0);
});
