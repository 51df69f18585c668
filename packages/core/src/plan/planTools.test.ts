import { expect, test } from "vitest";
import type { Point } from "../sketch/canvas";
import type { HandlePull } from "../sketch/handlePull";
import { findFloor } from "./floors";
import { emptyPlan, type Plan, type PlanRef } from "./plan";
import { updateOpening } from "./planChanges";
import { movePlanItem } from "./planMoves";
import { extentOf, setExtent, setWallLength, transformPlanItem, turnQuarter } from "./planShaping";
import { buildFloor, buildRoom, buildWall, type NewThing, placeThing } from "./planTools";
import { alignWith, snapToFloor } from "./snapping";

/** 100 units are a metre. */
const site = { floorId: "planta-1", widthMeters: 20 };
const F = site.floorId;
const room: PlanRef = { type: "room", id: "room" };
const floorOf = (plan: Plan) => findFloor(plan, F);
const place = (plan: Plan, thing: NewThing, at: Point) => placeThing(plan, site, thing, at, thing.type);

const house = buildRoom(emptyPlan(), site, [700, 500], [300, 200], false, "room");

test("a room comes with its walls, but not from a press that slipped", () => {
  const { rooms, walls } = floorOf(house);
  expect(rooms).toMatchObject([{ id: "room", material: "wood", smooth: false }]);
  expect(walls).toMatchObject([{ thickness: 25 }]);
  expect(walls[0]?.points).toEqual([...(rooms[0]?.points ?? []), rooms[0]?.points[0]]);
  expect(buildRoom(house, site, [0, 0], [5, 300], false)).toBe(house);
  expect(buildWall(house, site, [[0, 0]])).toBe(house);
  expect(
    buildFloor(house, site, [
      [0, 0],
      [9, 9],
    ]),
  ).toBe(house);
});

test("what is placed has its real size, and a door sits in the wall it was dropped near", () => {
  const door = { type: "opening", kind: "door", reach: 28 } as const;
  expect(floorOf(place(house, door, [690, 300])).openings).toMatchObject([{ x: 700, y: 300, angle: 90, width: 90 }]);
  expect(floorOf(place(house, door, [1500, 300])).openings).toMatchObject([{ x: 1500, y: 300, angle: 0 }]);
  expect(floorOf(place(house, { type: "stairs" }, [400, 300])).stairs).toMatchObject([{ width: 100, length: 260 }]);
  const picture = { type: "image", assetId: "a", name: "Sello", aspect: 2 } as const;
  expect(floorOf(place(house, picture, [400, 300])).images).toMatchObject([{ width: 200, height: 100 }]);
});

test.each<[string, Point, Partial<Parameters<typeof snapToFloor>[2]>, Point]>([
  ["the corner of a wall draws a point near", [305, 204], {}, [300, 200]],
  ["the grid takes it further away", [330, 262], {}, [350, 250]],
  ["a dragged corner isn't held back by where it was", [326, 204], { reach: 60, except: [300, 200] }, [350, 200]],
  ["without the magnet it stays", [305, 204], { step: 0 }, [305, 204]],
])("%s", (_rule, point, magnet, expected) => {
  expect(snapToFloor(floorOf(house), point, { step: 50, reach: 10, ...magnet })).toEqual(expected);
});

test("a line goes on straight, along its longer side", () => {
  expect(alignWith([100, 100], [180, 130])).toEqual([180, 100]);
  expect(alignWith([100, 100], [120, 20])).toEqual([100, 20]);
  expect(alignWith(undefined, [120, 20])).toEqual([120, 20]);
});

test("a room gets the measures that are typed, and its walls, doors and windows go along", () => {
  const door = { type: "opening", kind: "door", reach: 28 } as const;
  const elsewhere = buildWall(
    house,
    site,
    [
      [900, 200],
      [900, 500],
    ],
    "other",
  );
  const withDoors = place(place(elsewhere, door, [700, 350]), { ...door, kind: "window" }, [900, 350]);
  const wider = setExtent(withDoors, F, room, { width: 5.5 }, 20);
  const { rooms, walls, openings } = floorOf(wider);
  expect(extentOf(rooms[0]?.points ?? [], 20)).toEqual({ width: 5.5, depth: 3 });
  expect(walls[0]?.points.slice(0, -1)).toEqual(rooms[0]?.points);
  expect(walls[1]?.points[0]).toEqual([900, 200]);
  expect(openings.map(({ x, y }) => [x, y])).toContainEqual([850, 350]);
  expect(openings.map(({ x, y }) => [x, y])).toContainEqual([900, 350]);

  const widest = setExtent(house, F, room, { width: 90 }, 20);
  expect(extentOf(floorOf(widest).rooms[0]?.points ?? [], 20)).toEqual({ width: 17, depth: 3 });
  expect(setExtent(house, F, room, { width: 4, depth: 0 }, 20)).toBe(house);
});

test("a straight wall keeps its first end and its direction when its length is typed", () => {
  const wall = buildWall(
    emptyPlan(),
    site,
    [
      [100, 100],
      [400, 500],
    ],
    "w",
  );
  const [first, second] = floorOf(setWallLength(wall, F, "w", 10, 20)).walls[0]?.points ?? [];
  expect([first, second]).toEqual([
    [100, 100],
    [700, 900],
  ]);
});

test("doors, stairs and furniture turn by right angles, and nothing else does", () => {
  const door = place(house, { type: "opening", kind: "door", reach: 28 }, [500, 200]);
  const ref: PlanRef = { type: "opening", id: "opening" };
  const turned = turnQuarter(updateOpening(door, F, ref.id, { angle: 300 }), F, ref);
  expect(floorOf(turned).openings[0]?.angle).toBe(30);
  expect(turnQuarter(house, F, room)).toBe(house);
});

test("handles turn and size a thing from where it was pressed", () => {
  const chair = place(house, { type: "item", kind: "chair" }, [500, 300]);
  const picture = place(chair, { type: "image", assetId: "a", name: "", aspect: 2 }, [500, 300]);
  const pull = (type: PlanRef["type"], drag: Partial<HandlePull>) =>
    floorOf(
      transformPlanItem(
        picture,
        F,
        { type, id: type },
        { handle: "se", from: [510, 300], to: [530, 300], shift: false, ...drag },
      ),
    );
  expect(pull("item", {}).items[0]?.scale).toBe(3);
  expect(pull("item", { handle: "rot", to: [600, 310], shift: true }).items[0]?.angle).toBe(90);
  expect(pull("image", { handle: "e", to: [700, 300] }).images[0]).toMatchObject({ x: 550, width: 300, height: 100 });
  expect(transformPlanItem(house, F, room, { handle: "se", from: [0, 0], to: [9, 9], shift: false })).toBe(house);
  expect(movePlanItem(house, F, { type: "item", id: "gone" }, 5, 5)).toBe(house);
});
