import { DEFAULT_OPENING_M, DEFAULT_WALL_M, type FurnitureKind } from "../furniture/furniture";
import { newId } from "../record/id";
import { type Point, round } from "../sketch/canvas";
import { fitImageBox } from "../sketch/mapImages";
import { findFloor } from "./floors";
import { snapPoint, unitsPerMeter } from "./measures";
import { nearestWall } from "./nearestWall";
import { closedWall, ellipsePoints, rectPoints } from "./outlines";
import type { Plan } from "./plan";
import { addItem, addOpening, addPlanImage, addPlanLabel, addRoom, addStairs, addWall } from "./planAdditions";
import type { OpeningKind } from "./planItems";

// What the author builds with a tool. New things have real sizes, so each function asks how many metres the plan is wide.

/** Where something is built. */
export interface Site {
  readonly floorId: string;
  readonly widthMeters: number;
}

/** Two corners that are hardly apart were not meant as a room. */
export function spansRoom(a: Point, b: Point): boolean {
  return Math.min(Math.abs(b[0] - a[0]), Math.abs(b[1] - a[1])) >= 6;
}

/** A room between two corners, with its walls. */
export function buildRoom(plan: Plan, site: Site, a: Point, b: Point, isRound: boolean, id = newId()): Plan {
  if (!spansRoom(a, b)) return plan;
  const points = isRound ? ellipsePoints(a, b) : rectPoints(a, b);
  const withRoom = addRoom(plan, site.floorId, { points, material: "wood", smooth: isRound }, id);
  if (withRoom === plan) return plan;
  const thickness = newWallThickness(site.widthMeters);
  return addWall(withRoom, site.floorId, { points: closedWall(points), thickness, smooth: isRound });
}

export function buildWall(plan: Plan, site: Site, points: readonly Point[], id = newId()): Plan {
  return addWall(plan, site.floorId, { points, thickness: newWallThickness(site.widthMeters) }, id);
}

export function buildFloor(plan: Plan, site: Site, points: readonly Point[], id = newId()): Plan {
  return addRoom(plan, site.floorId, { points, material: "wood" }, id);
}

export function newWallThickness(widthMeters: number): number {
  return Math.max(2, round(DEFAULT_WALL_M * unitsPerMeter(widthMeters)));
}

/** What is put down with one press. */
export type NewThing =
  /** It sits in a wall within reach. */
  | { readonly type: "opening"; readonly kind: OpeningKind; readonly reach: number }
  | { readonly type: "stairs" }
  | { readonly type: "item"; readonly kind: FurnitureKind }
  /** The aspect is the width of the picture divided by its height. */
  | { readonly type: "image"; readonly assetId: string; readonly name: string; readonly aspect: number }
  | { readonly type: "label"; readonly text: string };

export function placeThing(plan: Plan, site: Site, thing: NewThing, [x, y]: Point, id = newId()): Plan {
  const { floorId, widthMeters } = site;
  const units = unitsPerMeter(widthMeters);
  switch (thing.type) {
    case "opening": {
      const width = round(DEFAULT_OPENING_M[thing.kind] * units);
      const wall = nearestWall(findFloor(plan, floorId), x, y, thing.reach);
      const [onX, onY] = wall?.point ?? [x, y];
      return addOpening(plan, floorId, { kind: thing.kind, x: onX, y: onY, angle: wall?.angle ?? 0, width }, id);
    }
    case "stairs":
      return addStairs(plan, floorId, { x, y, width: round(units), length: round(2.6 * units), steps: 12 }, id);
    case "item":
      return addItem(plan, floorId, { kind: thing.kind, x, y }, id);
    case "image": {
      const { assetId, name, aspect } = thing;
      return addPlanImage(plan, floorId, { assetId, name, x, y, ...fitImageBox(round(2 * units, 0), aspect) }, id);
    }
    case "label":
      return addPlanLabel(plan, floorId, { x, y, text: thing.text, fontSize: round(0.9 * units, 0) }, id);
  }
}

/** Furniture and pictures stand between the lines of the grid too, and walls don't draw them near. */
export function snapFurniture(point: Point, step: number): Point {
  return step === 0 ? point : snapPoint(point, step / 2);
}
