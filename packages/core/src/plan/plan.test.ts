/*
 * Checks plans from reading stored data to changing, moving and measuring what is on them. Most
 * tests start from one shared house, whose single floor holds one thing of each type, and compare
 * what a change gives back with it. Where nothing should change, they ask for the very same object
 * and not just an equal one.
 */
import { expect, test } from "vitest";
import { FURNITURE_KINDS, isFurnitureKind } from "../furniture/furniture";
import type { Point } from "../sketch/canvas";
import { points } from "../sketch/points.fixture";
import { addFloor, duplicateFloor, findFloor, moveFloor, removeFloor, renameFloor } from "./floors";
import { gridStep, itemColor, itemSize, roomArea, snapPoint, unitsPerMeter, wallLength } from "./measures";
import { nearestWall } from "./nearestWall";
import { normalizePlan } from "./normalizePlan";
import { closedWall, ellipsePoints, isClosedWall, rectPoints } from "./outlines";
import { emptyPlan, type Plan, type PlanRef } from "./plan";
import { addItem, addOpening, addPlanImage, addPlanLabel, addRoom, addStairs, addWall } from "./planAdditions";
import { planCount, removePlanItem, updateItem, updateOpening, updateRoom, updateWall } from "./planChanges";
import { planLinks } from "./planLinks";
import { insertPlanPoint, movePlanItem, movePlanPoint, removePlanPoint } from "./planMoves";

const F = "planta-1";
const square = points("0,0 10,0 10,10 0,10");
/**
 * Each step adds to the plan of the step before. The last argument is the id, equal to the type,
 * which is why ref("room") finds the room. The room ends at x 1990, close to the edge at 2000, for
 * the test of moves.
 */
const house = [
  (plan: Plan) => addWall(plan, F, { points: closedWall(square) }, "wall"),
  (plan: Plan) =>
    addRoom(plan, F, { points: rectPoints([1990, 40], [1900, 100]), name: "Sala", nodeId: "escena" }, "room"),
  (plan: Plan) => addOpening(plan, F, { kind: "door", x: 5, y: 0, nodeId: "ficha" }, "opening"),
  (plan: Plan) => addStairs(plan, F, { x: 50, y: 50 }, "stairs"),
  (plan: Plan) => addItem(plan, F, { kind: "bed_double", x: 60, y: 60, scale: 1.5 }, "item"),
  (plan: Plan) => addPlanImage(plan, F, { assetId: "asset", x: 70, y: 70 }, "image"),
  (plan: Plan) => addPlanLabel(plan, F, { x: 1990, y: 100, text: "Patio" }, "label"),
].reduce((plan, add) => add(plan), emptyPlan());
const floor = findFloor(house, F);
const ref = (type: PlanRef["type"]): PlanRef => ({ type, id: type });
const wallOf = (plan: Plan) => plan.floors[0]?.walls[0]?.points;

test("a plan that can't be read is an empty one", () => {
  // The last of these does have a floor, but its empty id is refused, so no floor is left and the
  // empty plan steps in.
  for (const raw of [null, "plano", {}, { floors: [] }, { floors: [{ id: "" }] }])
    expect(normalizePlan(raw)).toEqual(emptyPlan());
  expect(emptyPlan().floors).toMatchObject([{ id: F, name: "Planta baja", walls: [], labels: [] }]);
});

test("floors and things share one space of ids, and the first to be whole wins", () => {
  const wall = { id: "w", points: square };
  // The broken first "w" doesn't use up its id, so the whole one after it is kept. The wall "a"
  // loses to its own floor, and the room "w" to the wall. On floor "b" only "v" is new.
  const floors = [
    {
      id: "a",
      walls: [{ id: "w", points: [[1, 1], "2"] }, wall, { ...wall, id: "a" }],
      rooms: [wall],
    },
    { id: "a" },
    { id: "b", name: " Planta \n alta ", walls: [wall, { ...wall, id: "v" }] },
    ...Array.from({ length: 12 }, (_, index) => ({ id: `f${index}` })),
  ];
  // Fourteen floors have an id of their own and the last two are over the limit. The repeated "a"
  // isn't counted, so "f0" is the third floor and is called "Planta 3".
  const read = normalizePlan({ floors }).floors;
  expect(read).toHaveLength(12);
  expect(read.slice(0, 3).map(({ name, walls, rooms }) => [name, walls.length, rooms.length])).toEqual([
    ["Planta 1", 1, 0],
    ["Planta alta", 1, 0],
    ["Planta 3", 0, 0],
  ]);
});

// Each row has a list, a stored thing and the fields expected of it after reading. Numbers out of
// range stop at the limit, as 2500 does at 2000, and only a real true counts as true. An angle of
// 359.97 becomes 360 and not 0, because turnAngle rounds after taking the remainder.
test.each([
  [
    "walls",
    { points: points("2500,-4 10.04,10.05"), smooth: 1 },
    { points: points("2000,0 10,10.1"), thickness: 8, smooth: false },
  ],
  [
    "rooms",
    { points: square, color: "#ABCDEF", nodeId: "n".repeat(100) },
    { color: "#abcdef", material: "plain", nodeId: "n".repeat(80) },
  ],
  ["openings", { x: 1, y: 1, kind: "gate", angle: -90 }, { kind: "door", angle: 270, width: 30 }],
  ["openings", { x: 1, y: 1, kind: "arch", angle: 359.97 }, { kind: "arch", angle: 360 }],
  ["stairs", { x: 1, y: 1, steps: 2.6, down: "yes" }, { steps: 3, down: false }],
  ["items", { x: 1, y: 1, kind: "throne", scale: 9 }, { scale: 6, color: "", label: "" }],
  ["labels", { x: 1, y: 1, angle: -12.5 }, { angle: -12, fontSize: 28 }],
] as const)("of %s, %j is kept with %j", (list, item, read) => {
  const raw = { floors: [{ id: "f", [list]: [{ id: "a", ...item }] }] };
  expect(normalizePlan(raw).floors[0]?.[list]).toMatchObject([{ id: "a", ...read }]);
});

test("what was read once is read again unchanged", () => {
  // Comparing the texts also checks the order of the fields, which toEqual would let pass.
  expect(JSON.stringify(normalizePlan(JSON.parse(JSON.stringify(house))))).toBe(JSON.stringify(house));
});

test("only what the catalogue knows can stand on a floor", () => {
  expect(new Set(FURNITURE_KINDS).size).toBe(57);
  expect([FURNITURE_KINDS[0], FURNITURE_KINDS.at(-1)]).toEqual(["bed_single", "gazebo"]);
  // "toString" is here because a lookup in a plain object would find it on the prototype.
  expect(["chair", "Chair", " chair", "toString", 3].map(isFurnitureKind)).toEqual([true, false, false, false, false]);
  const dragon = { id: "a", x: 1, y: 1, kind: "dragon" };
  expect(normalizePlan({ floors: [{ id: "f", items: [dragon] }] }).floors[0]?.items).toEqual([]);
});

/**
 * Eleven floors on top of the one of the house make twelve, which is MAX_FLOORS.
 */
const twelve = Array.from({ length: 11 }).reduce<Plan>((plan) => addFloor(plan, ""), house);

// The unknown thing has an id that exists, but as a room, so the list of walls has nothing to
// remove. A door has a position and no points, so it has none to move.
test.each<[string, Plan, (plan: Plan) => Plan]>([
  ["a thirteenth floor", twelve, (plan) => addFloor(plan, "Ático")],
  ["a thirteenth floor as a copy", twelve, (plan) => duplicateFloor(plan, F)],
  ["a floor without a name", house, (plan) => renameFloor(plan, F, "  ")],
  ["removing the only floor", house, (plan) => removeFloor(plan, F)],
  ["moving the first floor back", house, (plan) => moveFloor(plan, F, -1)],
  ["a wall of one point", house, (plan) => addWall(plan, F, { points: [[1, 1]] })],
  ["a thing on an unknown floor", house, (plan) => addStairs(plan, "f", { x: 1, y: 1 })],
  ["an unknown thing", house, (plan) => removePlanItem(plan, F, { type: "wall", id: "room" })],
  ["a point of a door", house, (plan) => movePlanPoint(plan, F, ref("opening"), 0, 1, 1)],
  ["a point before the first", house, (plan) => insertPlanPoint(plan, F, ref("room"), -1, 1, 1)],
])("%s gives back the very same plan", (_what, plan, change) => expect(change(plan)).toBe(plan));

test("floors are copied with everything on them and put in order", () => {
  const plan = duplicateFloor(addFloor(house, ""), F, "copy");
  expect(plan.floors.map(({ name }) => name)).toEqual(["Planta baja", "Planta baja (copia)", "Planta 2"]);
  // Seven things on each of the two equal floors, and none on "Planta 2".
  expect(planCount(plan)).toBe(14);
  // Ids are unique in the whole plan, so the things on the copy need new ones.
  expect(JSON.stringify(plan.floors[1])).not.toMatch(/"id":"(wall|room|opening|stairs|item|image|label)"/);
  expect(
    moveFloor(plan, "copy", 1)
      .floors.map(({ id }) => id)
      .at(-1),
  ).toBe("copy");
  expect(moveFloor(plan, F, 2).floors.at(-1)).toBe(floor);
});

test("a patch never moves a thing, and a value that doesn't fit becomes the usual one", () => {
  // Held in a constant because TypeScript would refuse the x in an object written straight into
  // the call.
  const moved = { x: 500, flip: true };
  expect(findFloor(updateOpening(house, F, "opening", moved), F).openings).toEqual([
    { ...floor.openings[0], flip: true },
  ]);
  const room = findFloor(updateRoom(house, F, "room", { name: " Gran \t sala ", nodeId: null }), F).rooms[0];
  expect(room).toMatchObject({ name: "Gran sala" });
  expect(room).not.toHaveProperty("nodeId");
  // NaN becomes the usual thickness of 8, which the wall already had.
  expect(findFloor(updateWall(house, F, "wall", { thickness: Number.NaN }), F).walls).toEqual(floor.walls);
  expect(findFloor(updateItem(house, F, "item", { kind: "dragon" as "chair" }), F).items[0]?.kind).toBe("chair");
});

test("a room stops at the edge in one piece, and what has one position stops by itself", () => {
  // Only 10 units are free to the right and 40 above, so the room moves by 10 and -40 and keeps
  // its size of 90 by 60.
  expect(findFloor(movePlanItem(house, F, ref("room"), 50, -50), F).rooms[0]?.points).toEqual(
    rectPoints([1910, 0], [2000, 60]),
  );
  expect(findFloor(movePlanItem(house, F, ref("label"), 50, 20), F).labels[0]).toMatchObject({ x: 2000, y: 120 });
  expect(findFloor(movePlanItem(house, F, ref("image"), -80, 0), F).images[0]).toMatchObject({ x: 0, y: 70 });
});

test("a closed wall stays closed", () => {
  // The first point is stored again as the last, so both have to move.
  expect(wallOf(movePlanPoint(house, F, ref("wall"), 0, 5, 5))).toEqual(points("5,5 10,0 10,10 0,10 5,5"));
  // Point 4 is the repeated corner 0,0. Both copies go, and the ring closes again at 10,0. A
  // triangle can't lose another corner and stay a ring, so the next removal changes nothing.
  const triangle = removePlanPoint(house, F, ref("wall"), 4);
  expect(wallOf(triangle)).toEqual(points("10,0 10,10 0,10 10,0"));
  expect(removePlanPoint(triangle, F, ref("wall"), 1)).toBe(triangle);
  expect(isClosedWall(points("0,0 10,0 0,0"))).toBe(false);
});

test("a door finds the nearest wall, whichever way it was drawn", () => {
  // The index becomes the id, and only the third wall is smooth. The two empty walls further down
  // are refused by addWall and just bring the round one to index 2.
  const wallsOf = (...walls: (readonly Point[])[]) =>
    findFloor(
      walls.reduce((plan, points, index) => addWall(plan, F, { points, smooth: index === 2 }, `${index}`), emptyPlan()),
      F,
    );
  const straight = wallsOf(points("100,0 0,0"), points("0,50 100,50"));
  // This wall runs from right to left, a direction of 180 degrees, which is brought down to 0.
  expect(nearestWall(straight, 30, 10, 20)).toEqual({ wallId: "0", point: [30, 0], angle: 0, distance: 10 });
  // Both walls are 25 away, more than the 20 allowed.
  expect(nearestWall(straight, 30, 25, 20)).toBeNull();
  // Straight walls between the same points would pass more than 3 units away.
  const round = wallsOf([], [], closedWall(ellipsePoints([400, 400], [600, 600])));
  expect(nearestWall(round, 525.9, 403.4, 1)?.wallId).toBe("2");
});

test("plans are measured in metres", () => {
  // The 20 is the width of the canvas in metres. Its 2000 units make 100 to a metre, so this
  // square measures 1 and the line of 500 units below measures 5.
  expect(roomArea(points("0,0 100,0 100,100 0,100"), 20)).toBe(1);
  expect(wallLength(points("0,0 300,400"), 20)).toBe(5);
  expect(floor.items.map((item) => [itemSize(item, 20), itemColor(item)])).toEqual([[[240, 300], "#a07272"]]);
  expect([unitsPerMeter(0), gridStep(20, 0.5)]).toEqual([1, 50]);
  // A step of 0 snaps to no grid and only rounds.
  expect([snapPoint([13, 27], 10), snapPoint([13.04, 27], 0)]).toEqual(points("10,30 13,27"));
  expect([3, 12, 100].map((count) => ellipsePoints([0, 0], [100, 50], count).length)).toEqual([6, 12, 48]);
  // The second of twelve corners is 30 degrees on from the top: 50 + 50 × 0.5 across, and 25 - 25
  // × 0.866 down.
  expect(ellipsePoints([0, 0], [100, 50]).slice(0, 2)).toEqual(points("50,0 75,3.3"));
});

test("the stories of a plan: rooms first, then doors and furniture", () => {
  // The callback names each linked thing: a room by its own name, others by their type. Things
  // without a nodeId give no link.
  const links = planLinks(house, (...linked) => (linked[0] === "room" ? linked[1].name : linked[0]));
  expect(links).toEqual([
    { floorId: F, floorName: "Planta baja", ref: ref("room"), name: "Sala", nodeId: "escena" },
    { floorId: F, floorName: "Planta baja", ref: ref("opening"), name: "opening", nodeId: "ficha" },
  ]);
});
