/*
 * Runs nameRooms on small floors of rectangular rooms and checks where each name lands and how it
 * is worded. Coordinates are canvas units, and each room's id equals its name, so results are
 * looked up by name.
 */
import { expect, test } from "vitest";
import { emptyFloor, type Floor } from "../plan";
import type { FurnitureItem, Opening, Room } from "../planItems";
import { nameRooms } from "./nameRooms";

/** The whole canvas is 20 m wide: a metre is 100 units. */
const WIDTH_METERS = 20;

function roomAt(name: string, [left, top, right, bottom]: readonly [number, number, number, number]): Room {
  const points = [
    [left, top],
    [right, top],
    [right, bottom],
    [left, bottom],
  ] as const;
  return { id: name, name, points, smooth: false, material: "wood", color: "" };
}

const bed = (x: number, y: number): FurnitureItem => {
  return { id: `${x} ${y}`, kind: "bed_double", x, y, angle: 0, scale: 1, color: "", label: "" };
};

function named(floor: Partial<Floor>) {
  return nameRooms({ ...emptyFloor(), ...floor }, WIDTH_METERS);
}

test("a name leaves the middle of its room to the bed, and the ground before a door to its swing", () => {
  const rooms = [roomAt("Dormitorio", [500, 400, 900, 800])];
  const alone = named({ rooms }).get("Dormitorio");
  // A precision of -1 allows a difference of less than 5 units, the side of one grid square.
  expect([alone?.x, alone?.y]).toEqual([expect.closeTo(700, -1), expect.closeTo(600, -1)]);
  const beside = named({ rooms, items: [bed(700, 600)] }).get("Dormitorio");
  // A missing name falls back to 600 and so fails, as the distance becomes 0.
  expect(Math.abs((beside?.y ?? 600) - 600)).toBeGreaterThan(100);

  const door: Opening = { id: "d", kind: "door", x: 700, y: 400, angle: 0, width: 200, flip: false };
  const below = named({ rooms, items: [bed(700, 700)], openings: [door] }).get("Dormitorio");
  // Either outcome passes: a leader, which is a pair of points, or lines other than the whole
  // name.
  expect(below?.leader ?? below?.lines).not.toEqual(["Dormitorio"]);
});

test("all names have one size; what has no room is broken, then shortened, then stands outside with a line", () => {
  // All four are 400 high, so only the widths of 500, 180, 125 and 40 force the different
  // wordings.
  const rooms = [
    roomAt("Salón", [400, 400, 900, 800]),
    roomAt("Gran comedor", [900, 400, 1080, 800]),
    roomAt("Dormitorio", [1080, 400, 1205, 800]),
    roomAt("Trastero", [1205, 400, 1245, 800]),
  ];
  const names = named({ rooms });
  expect(rooms.map(({ id }) => names.get(id)?.lines)).toEqual([
    ["Salón"],
    ["Gran", "comedor"],
    ["Dorm."],
    ["Trastero"],
  ]);
  expect(new Set([...names.values()].map(({ size }) => size)).size).toBe(1);
  const { x = 0, y = 0, leader } = names.get("Trastero") ?? {};
  expect(x > 1245 || y < 400 || y > 800).toBe(true);
  // The leader's second point is its end inside the room. These two checks also fail if the name
  // is missing, which the defaults of 0 above would let through.
  expect(leader?.[1][0]).toBeGreaterThan(1205);
  expect(leader?.[1][0]).toBeLessThan(1245);
});
