import { type FurnitureKind, isFurnitureKind } from "../furniture/furniture";
import { clean, finite, type Loose, link } from "../record/storedValues";
import { clampX, clampY, type Point, round } from "../sketch/canvas";
import { color, oneOf, textAngle, within } from "../sketch/fieldRules";

// The things of a floor. Sizes are in canvas units, angles in degrees, and a link is the id of a scene or ficha.

export const MAX_PLAN_POINTS = 400;

/** A line of walls. When its last point repeats the first, it goes all the way round. */
export interface Wall {
  readonly id: string;
  readonly points: readonly Point[];
  readonly thickness: number;
  readonly smooth: boolean;
}

export function fixWall(item: Loose<Wall>, id: string, points: readonly Point[]): Wall {
  return { id, points, thickness: within(item.thickness, 1, 60, 8), smooth: item.smooth === true };
}

export const FLOOR_MATERIALS = ["plain", "wood", "tile", "stone", "carpet", "grass"] as const;
export type FloorMaterial = (typeof FLOOR_MATERIALS)[number];

/** A stretch of floor. The walls around it are things of their own. */
export interface Room {
  readonly id: string;
  readonly name: string;
  readonly points: readonly Point[];
  readonly smooth: boolean;
  readonly material: FloorMaterial;
  readonly color: string;
  readonly nodeId?: string;
}

export function fixRoom(item: Loose<Room>, id: string, points: readonly Point[]): Room {
  return {
    id,
    name: clean(item.name),
    points,
    smooth: item.smooth === true,
    material: oneOf(item.material, FLOOR_MATERIALS, "plain"),
    color: color(item.color),
    ...nodeLink(item.nodeId),
  };
}

export const OPENING_KINDS = ["door", "double", "window", "arch"] as const;
export type OpeningKind = (typeof OPENING_KINDS)[number];

/** A door, window or arch, centred on a place of a wall and turned like it. */
export interface Opening {
  readonly id: string;
  readonly kind: OpeningKind;
  readonly x: number;
  readonly y: number;
  readonly angle: number;
  readonly width: number;
  /** The door swings to the other side. */
  readonly flip: boolean;
  readonly nodeId?: string;
}

export function fixOpening(item: Loose<Opening>, id: string, x: number, y: number): Opening {
  return {
    id,
    kind: oneOf(item.kind, OPENING_KINDS, "door"),
    x: clampX(x),
    y: clampY(y),
    angle: turnAngle(item.angle),
    width: within(item.width, 5, 400, 30),
    flip: item.flip === true,
    ...nodeLink(item.nodeId),
  };
}

export interface Stairs {
  readonly id: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly length: number;
  readonly angle: number;
  readonly steps: number;
  readonly down: boolean;
}

export function fixStairs(item: Loose<Stairs>, id: string, x: number, y: number): Stairs {
  return {
    id,
    x: clampX(x),
    y: clampY(y),
    width: within(item.width, 10, 400, 40),
    length: within(item.length, 10, 800, 80),
    angle: turnAngle(item.angle),
    steps: round(within(item.steps, 2, 40, 10), 0),
    down: item.down === true,
  };
}

/** A piece of furniture. */
export interface FurnitureItem {
  readonly id: string;
  readonly kind: FurnitureKind;
  readonly x: number;
  readonly y: number;
  readonly angle: number;
  /** A factor on the real size of its kind. */
  readonly scale: number;
  readonly color: string;
  readonly label: string;
  readonly nodeId?: string;
}

export function fixItem(item: Loose<FurnitureItem>, id: string, x: number, y: number): FurnitureItem {
  return {
    id,
    kind: isFurnitureKind(item.kind) ? item.kind : "chair",
    x: clampX(x),
    y: clampY(y),
    angle: turnAngle(item.angle),
    scale: within(item.scale, 0.2, 6, 1),
    color: color(item.color),
    label: clean(item.label, 60),
    ...nodeLink(item.nodeId),
  };
}

/** A text written on the floor. */
export interface PlanLabel {
  readonly id: string;
  readonly x: number;
  readonly y: number;
  readonly text: string;
  readonly fontSize: number;
  readonly angle: number;
}

export function fixPlanLabel(item: Loose<PlanLabel>, id: string, x: number, y: number): PlanLabel {
  return {
    id,
    x: clampX(x),
    y: clampY(y),
    text: clean(item.text),
    fontSize: within(item.fontSize, 8, 300, 28),
    angle: textAngle(item.angle),
  };
}

export function turnAngle(value: unknown): number {
  return round(((finite(value) % 360) + 360) % 360);
}

function nodeLink(value: unknown): { readonly nodeId?: string } {
  const nodeId = link(value, 80);
  return nodeId ? { nodeId } : {};
}
