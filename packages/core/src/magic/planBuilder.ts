/*
 * Assembles a building plan floor by floor and wraps it in a sketch of building level. The builder
 * holds the plan and a current floor: startFloor chooses that floor, and the calls after it add to
 * it. Openings, stairs and furniture come in metres and are converted through the frame, while
 * walls and rooms take their points as they are. Ids are settled at the very end, in finish.
 */
import { DEFAULT_OPENING_M } from "../furniture/furniture";
import { addFloor, renameFloor } from "../plan/floors";
import { closedWall } from "../plan/outlines";
import { DEFAULT_FLOOR_ID, emptyPlan, type Plan } from "../plan/plan";
import { addItem, addOpening, addRoom, addStairs, addWall } from "../plan/planAdditions";
import type { Room } from "../plan/planItems";
import type { Point } from "../sketch/canvas";
import { newSketchForLevel, type SketchData } from "../sketch/sketchData";
import type { DoorSpot } from "./doors";
import type { MetreRect, PlacedPiece } from "./furnisher";
import { onCanvas, type PlanFrame } from "./planFrame";

export interface GeneratedBuilding {
  readonly data: SketchData;
  readonly name: string;
  /** From the ground up, without corridors. */
  readonly roomsPerFloor: readonly number[];
}

/** Puts a building given in metres on the canvas, floor by floor. */
export class PlanBuilder {
  private plan = emptyPlan();
  private floorId = DEFAULT_FLOOR_ID;

  constructor(private readonly frame: PlanFrame) {}

  /**
   * A new plan already has its default floor, so index 0 renames that one instead of adding
   * another. What follows is added under planta-1, which must therefore be the default floor's id.
   */
  startFloor(index: number, name: string): void {
    this.floorId = `planta-${index + 1}`;
    this.plan = index === 0 ? renameFloor(this.plan, DEFAULT_FLOOR_ID, name) : addFloor(this.plan, name, this.floorId);
  }

  /** Thickness in metres. */
  wall(corners: readonly Point[], thickness: number, smooth = false): void {
    // Only the thickness is converted here; the corners must already be canvas points. At 20 units
    // per metre, 0.05 m would be 1 unit and is raised to 2.
    const units = Math.max(2, thickness * this.frame.unitsPerMeter);
    this.plan = addWall(this.plan, this.floorId, { points: closedWall(corners), thickness: units, smooth }, "");
  }

  room(room: Pick<Room, "name" | "points" | "material"> & { smooth?: boolean }): void {
    this.plan = addRoom(this.plan, this.floorId, room, "");
  }

  opening({ at, angle, kind, flip }: Omit<DoorSpot, "angle"> & { angle: number }): void {
    const [x, y] = onCanvas(this.frame, at);
    const width = DEFAULT_OPENING_M[kind] * this.frame.unitsPerMeter;
    this.plan = addOpening(this.plan, this.floorId, { kind, x, y, angle, width, flip }, "");
  }

  stairs({ x, y, width, depth }: MetreRect, down: boolean): void {
    // The rectangle is given by its corner, but stairs are placed by their middle.
    const [atX, atY] = onCanvas(this.frame, [x + width / 2, y + depth / 2]);
    const units = this.frame.unitsPerMeter;
    // Length is always the longer side, and the angle turns it the right way. At 20 units per
    // metre, a 3 by 1 m rectangle gives width 20, length 60 and angle 90; a square stays at 0.
    const [breadth, length] = [Math.min(width, depth) * units, Math.max(width, depth) * units];
    const turn = { angle: width > depth ? 90 : 0, steps: 12, down };
    this.plan = addStairs(this.plan, this.floorId, { x: atX, y: atY, width: breadth, length, ...turn }, "");
  }

  /**
   * Passing a floor id puts a piece on another floor without changing the current one.
   */
  furniture({ kind, x, y, angle, scale, color = "" }: PlacedPiece & { color?: string }, floorId = this.floorId): void {
    const [atX, atY] = onCanvas(this.frame, [x, y]);
    this.plan = addItem(this.plan, floorId, { kind, x: atX, y: atY, angle, scale, color }, "");
  }

  finish(seed: string): SketchData {
    const { widthMeters } = this.frame;
    return { ...newSketchForLevel("building"), widthMeters, plan: stableIds(this.plan, seed) };
  }
}

/** Numbers everything from the ground up, so that a seed always gives the same file. */
function stableIds(plan: Plan, seed: string): Plan {
  // The count runs on across kinds and floors, so the order of the fields below decides the ids.
  // Two walls and a room with seed abc become p-abc-1, p-abc-2 and h-abc-3, and the next floor
  // goes on from there.
  let count = 0;
  const numbered = <T>(things: readonly T[], tag: string): T[] =>
    things.map((thing) => {
      count += 1;
      return { ...thing, id: `${tag}-${seed}-${count}` };
    });
  const floors = plan.floors.map((floor) => ({
    ...floor,
    walls: numbered(floor.walls, "p"),
    rooms: numbered(floor.rooms, "h"),
    openings: numbered(floor.openings, "o"),
    stairs: numbered(floor.stairs, "e"),
    items: numbered(floor.items, "m"),
  }));
  return { floors };
}
