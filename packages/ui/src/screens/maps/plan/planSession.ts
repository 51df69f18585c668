import type { Floor, FurnitureKind, Plan, PlanRef, Site, SketchData } from "@marlevo/core";
import type { MapChange } from "../desk/dragChange";
import type { ImageToPlace } from "../desk/usePickImage";
import type { PlanTool } from "./tools";

export type PlanChange = (plan: Plan) => Plan;

/** What the drawing and the panel of an open floor plan both see and do. */
export interface PlanSession {
  /** The plan as it is saved. */
  readonly data: SketchData;
  /** The same with whatever is being dragged. */
  readonly shown: SketchData;
  /** The floor in sight, and how wide the plan is. */
  readonly site: Site;
  readonly floor: Floor;
  readonly chooseFloor: (id: string) => void;
  readonly tool: PlanTool;
  readonly setTool: (tool: PlanTool) => void;
  readonly chosen: PlanRef | null;
  readonly choose: (ref: PlanRef | null) => void;
  /** Chooses a thing that may lie out of sight, on any floor. */
  readonly find: (ref: PlanRef, floorId?: string) => void;
  /** False when nothing changed, as on a full floor. */
  readonly edit: (change: PlanChange, key?: string) => boolean;
  readonly editAll: (change: MapChange, key?: string) => boolean;
  /** Tells what went wrong, until the next change. */
  readonly tell: (problem: string) => void;
  /** Shows a change without saving it, or the saved plan again. */
  readonly preview: (change: PlanChange | null) => void;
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

/** What a press on the drawing or a line of the list means. */
export function parseRef(text: string | undefined): PlanRef | undefined {
  const [, type, id] = text?.match(/^(wall|room|opening|stairs|item|image|label):(.+)$/s) ?? [];
  return type && id ? { type: type as PlanRef["type"], id } : undefined;
}
