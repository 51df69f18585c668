import type { SketchData, SketchMark, SketchRef } from "@marlevo/core";
import type { MapChange } from "../desk/dragChange";
import type { Brush } from "./BrushOptions";
import type { SketchTool } from "./tools";

/** What the drawing and the panel of an open map both see and do. */
export interface SketchSession {
  /** The map as it is saved. */
  readonly data: SketchData;
  /** The same with whatever is being dragged. */
  readonly shown: SketchData;
  readonly tool: SketchTool;
  readonly setTool: (tool: SketchTool) => void;
  readonly chosen: SketchRef | null;
  readonly choose: (ref: SketchRef | null) => void;
  /** False when it changed nothing. */
  readonly edit: (change: MapChange, key?: string) => boolean;
  /** Says beside the tool why nothing happened. */
  readonly tell: (problem: string) => void;
  /** Shows a change without saving it, or the saved map again. */
  readonly preview: (change: MapChange | null) => void;
  readonly brush: Brush;
  /** The name of its ficha or scene, else its own. */
  readonly nameOf: (mark: SketchMark) => string;
  /** The live map that shows the inside of a place. */
  readonly mapOf: (mark: SketchMark) => string | undefined;
  readonly openMap: (id: string) => void;
}

/** What a press on the drawing or a line of the list means. */
export function parseRef(text: string | undefined): SketchRef | undefined {
  const [, type, id] = text?.match(/^(shape|path|mark|label|image):(.+)$/s) ?? [];
  return type && id ? { type: type as SketchRef["type"], id } : undefined;
}
