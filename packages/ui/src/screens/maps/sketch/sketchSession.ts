import {
  insertPoint,
  moveItem,
  movePoint,
  removeItem,
  removePoint,
  type SketchMark,
  type SketchRef,
  transformItem,
} from "@marlevo/core";
import type { Desk } from "../desk/useDesk";
import type { MapVerbs } from "../desk/useMapHand";
import type { Brush } from "./BrushOptions";
import type { SketchTool } from "./tools";

/** What the drawing and the panel of an open map both see and do. */
export interface SketchSession extends Desk<SketchTool, SketchRef> {
  readonly brush: Brush;
  /** The name of its ficha or scene, else its own. */
  readonly nameOf: (mark: SketchMark) => string;
  /** The live map that shows the inside of a place. */
  readonly mapOf: (mark: SketchMark) => string | undefined;
  readonly openMap: (id: string) => void;
}

export const SKETCH_VERBS: MapVerbs<SketchRef> = {
  move: moveItem,
  remove: removeItem,
  transform: transformItem,
  ...{ movePoint, insertPoint, removePoint },
};

/** What a press on the drawing or a line of the list means. */
export function parseRef(text: string | undefined): SketchRef | undefined {
  const [, type, id] = text?.match(/^(shape|path|mark|label|image):(.+)$/s) ?? [];
  return type && id ? { type: type as SketchRef["type"], id } : undefined;
}
