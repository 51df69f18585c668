/*
 * Turns a building type, room and floor counts, a garden switch and a seed into a drawn plan. The
 * counts are rounded and clamped to the type's ranges, then handed to the tower generator or
 * shared out over the floors. One layout, planned for the fullest floor, serves every storey,
 * which is arranged, given openings, drawn and furnished in turn. A single random stream runs
 * through these steps, so changing their order changes the plans.
 */
import { DEFAULT_FLOOR_ID } from "../plan/plan";
import { clamp, type Point, round } from "../sketch/canvas";
import { type BuildingType, findBuildingType } from "./buildingTypes";
import { type DoorSpot, planDoors, planFrontDoor, planWindows } from "./doors";
import { planLayout } from "./floorLayout";
import { distanceToBox, Furnisher } from "./furnisher";
import { furnishRoom, pieceColor } from "./furnishRoom";
import { plantGarden } from "./garden";
import { type GeneratedBuilding, PlanBuilder } from "./planBuilder";
import { cornersOf, frameFor, type PlanFrame } from "./planFrame";
import { pickKinds, type RoomBox } from "./roomKinds";
import { arrangeRooms } from "./roomPlan";
import { roomMaterial, roomName } from "./rooms";
import { type Rng, seededRand } from "./seededRand";
import { generateTower } from "./tower";

export interface BuildingOptions {
  /** The id of a building type. */
  readonly type: string;
  readonly rooms: number;
  readonly floors: number;
  readonly garden: boolean;
  readonly seed: string;
}

/** The same options and seed always give the same plan, ids included. A garden leaves the house as it is, on a larger sheet. */
export function generateBuilding(options: BuildingOptions): GeneratedBuilding {
  const type = findBuildingType(options.type);
  // The garden stays out of this text, as it would otherwise change the house too. The counts go
  // in before clamping: for a type capped at 8 rooms, asking for 8 or 9 builds 8 either way, but
  // from different seeds.
  const rng = seededRand([options.type, options.seed, options.rooms, options.floors].join("|"));
  const floors = clamp(round(options.floors, 0), ...type.floors);
  if (type.tower) return generateTower(rng, type, floors, options.seed);
  const rooms = shareRooms(clamp(round(options.rooms, 0), ...type.rooms), floors);
  return generateRooms(rng, type, rooms, options);
}

function generateRooms(
  rng: Rng,
  type: BuildingType,
  shares: readonly number[],
  { garden, seed }: BuildingOptions,
): GeneratedBuilding {
  const layout = planLayout(rng, type, shares.length, Math.max(...shares));
  const { width, depth, stairs } = layout;
  const hasGarden = garden && type.garden;
  const frame = frameFor(width, depth, hasGarden ? "garden" : "bare");
  const plan = new PlanBuilder(frame);
  const roomsPerFloor: number[] = [];
  let entrance: Point = [0, 0];
  for (const [index, share] of shares.entries()) {
    plan.startFloor(index, type.floorName(index, shares.length));
    const storey = shares.length === 1 ? "only" : index === 0 ? "ground" : "upper";
    const kinds = pickKinds(rng, type, storey, Math.max(share, layout.parts.length));
    const rooms = arrangeRooms(rng, layout, kinds);
    // Counted from the arranged rooms and not from the share, because a floor is asked for at
    // least as many kinds as the layout has parts. Corridors are no rooms.
    roomsPerFloor.push(rooms.filter(({ kind }) => kind !== "corridor").length);
    const doors = planDoors(rng, rooms, stairs);
    if (index === 0) {
      const front = planFrontDoor(rng, type, rooms, layout);
      entrance = front.at;
      // Has to join before the windows are planned, since planWindows is handed the doors.
      doors.push(front);
    }
    plan.wall(cornersOf(frame, { x: 0, y: 0, width, depth }), OUTER_WALL);
    drawRooms(plan, rooms, type, frame);
    const windows = planWindows(type, rooms, layout, doors);
    for (const opening of [...doors, ...windows]) plan.opening(opening);
    if (stairs) plan.stairs(stairs, index === shares.length - 1);
    for (const room of rooms) furnish(plan, rng, room, type, { doors, windows });
  }
  // Planted after the last floor, so that its random draws cannot shift those of the house.
  if (hasGarden) {
    // The floor started last is the top one, so the plants name theirs.
    for (const plant of plantGarden(rng, layout, frame, entrance)) plan.furniture(plant, DEFAULT_FLOOR_ID);
  }
  return { data: plan.finish(seed), name: type.name, roomsPerFloor };
}

/** Metres. */
const OUTER_WALL = 0.34;
const INNER_WALL = 0.18;

/** The ground floor gets a little more than its part. */
function shareRooms(rooms: number, floors: number): number[] {
  let left = rooms;
  return Array.from({ length: floors }, (_, index) => {
    const above = floors - index - 1;
    const part = Math.round(left / (floors - index) + (index === 0 ? 0.5 : 0));
    // Keeps one room back for each floor above, and the last floor takes the rest, so the shares
    // add up to all rooms. 8 rooms on 3 floors: 2.67 + 0.5 rounds to 3, then 5 / 2 rounds to 3,
    // and 2 are left.
    const share = above === 0 ? left : clamp(Math.max(2, part), 1, left - above);
    left -= share;
    return share;
  });
}

/** Rooms of one kind are numbered: Dormitorio 1, Dormitorio 2. */
function drawRooms(plan: PlanBuilder, rooms: readonly RoomBox[], { genre }: BuildingType, frame: PlanFrame): void {
  for (const { rect, kind } of rooms) {
    const alike = rooms.filter((room) => room.kind === kind);
    // A kind with one room gets no number. Only this floor's rooms are compared, so counting
    // starts again on the next.
    const number = alike.length > 1 ? ` ${alike.findIndex((room) => room.rect === rect) + 1}` : "";
    const corners = cornersOf(frame, rect);
    plan.room({ name: roomName(kind, genre) + number, points: corners, material: roomMaterial(kind, genre) });
    plan.wall(corners, INNER_WALL);
  }
}

function furnish(
  plan: PlanBuilder,
  rng: Rng,
  { rect, kind }: RoomBox,
  { genre }: BuildingType,
  openings: { readonly doors: readonly DoorSpot[]; readonly windows: readonly DoorSpot[] },
) {
  // Within 0.3 m of the room counts as its own, so a door between two rooms can belong to both.
  const near = (spots: readonly DoorSpot[]) => spots.map(({ at }) => at).filter((at) => distanceToBox(at, rect) < 0.3);
  const around = { doors: near(openings.doors), windows: near(openings.windows) };
  const furnisher = new Furnisher(rect, around, rng);
  furnishRoom(kind, furnisher, genre);
  for (const piece of furnisher.items) plan.furniture({ ...piece, color: pieceColor(piece.kind, genre) });
}
