import {
  type Floor,
  type FurnitureKind,
  insertPlanPoint,
  movePlanItem,
  movePlanPoint,
  type Plan,
  type PlanRef,
  removePlanItem,
  removePlanPoint,
  type Site,
  type SketchData,
  transformPlanItem,
  turnQuarter,
} from "@marlevo/core";
import type { Desk, MapChange } from "../desk/useDesk";
import type { MapVerbs } from "../desk/useMapHand";
import type { ImageToPlace } from "../desk/usePickImage";
import type { PlanTool } from "./tools";

export type PlanChange = (plan: Plan) => Plan;

/** What the drawing and the panel of an open floor plan both see and do. */
export interface PlanSession extends Omit<Desk<PlanTool, PlanRef>, "edit" | "find"> {
  /** The floor in sight, and how wide the plan is. */
  readonly site: Site;
  readonly floor: Floor;
  readonly chooseFloor: (id: string) => void;
  /** Chooses a thing that may lie out of sight, on any floor. */
  readonly find: (ref: PlanRef, floorId?: string) => void;
  /** False when nothing changed, as on a full floor. */
  readonly edit: (change: PlanChange, key?: string) => boolean;
  readonly editAll: (change: MapChange, key?: string) => boolean;
  readonly grid: PlanGrid;
  readonly setGrid: (grid: PlanGrid) => void;
  /** What the next press of a tool places. */
  readonly itemKind: FurnitureKind;
  readonly setItemKind: (kind: FurnitureKind) => void;
  readonly image: ImageToPlace | null;
  readonly setImage: (next: (now: ImageToPlace | null) => ImageToPlace | null) => void;
  /** The text that was just placed is written at once. */
  readonly newLabelId: string | undefined;
  readonly setNewLabelId: (id: string) => void;
}

export interface PlanGrid {
  readonly meters: number;
  readonly isMagnetic: boolean;
  readonly isShown: boolean;
}

export function onPlan(change: PlanChange): MapChange {
  return (data) => {
    const plan = change(data.plan);
    return plan === data.plan ? data : { ...data, plan };
  };
}

export function planVerbs(floorId: string): MapVerbs<PlanRef> {
  const onFloor = <Rest extends readonly unknown[]>(
    change: (plan: Plan, floorId: string, ref: PlanRef, ...rest: Rest) => Plan,
  ) => {
    return (data: SketchData, ref: PlanRef, ...rest: Rest) =>
      onPlan((plan) => change(plan, floorId, ref, ...rest))(data);
  };
  return {
    move: onFloor(movePlanItem),
    remove: onFloor(removePlanItem),
    transform: onFloor(transformPlanItem),
    movePoint: onFloor(movePlanPoint),
    insertPoint: onFloor(insertPlanPoint),
    removePoint: onFloor(removePlanPoint),
    turn: onFloor(turnQuarter),
  };
}

/** What a press on the drawing or a line of the list means. */
export function parseRef(text: string | undefined): PlanRef | undefined {
  const [, type, id] = text?.match(/^(wall|room|opening|stairs|item|image|label):(.+)$/s) ?? [];
  return type && id ? { type: type as PlanRef["type"], id } : undefined;
}
