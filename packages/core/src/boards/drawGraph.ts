import { drawFamilies } from "./family/drawFamilies";
import type { FamilyDrawing, Size } from "./family/familyDrawing";
import type { GraphData } from "./graph";
import { drawNetwork } from "./network/drawNetwork";
import type { NetworkDrawing } from "./network/networkDrawing";

export interface GraphOrder {
  readonly kind: GraphDrawing["kind"];
  readonly data: GraphData;
  /** In pixels, for names that can be read. */
  readonly view: Size;
}

export type GraphDrawing =
  ({ readonly kind: "tree" } & FamilyDrawing) | ({ readonly kind: "network" } & NetworkDrawing);

/** Finds places and lines. For hundreds of people this takes a second, so it belongs on a thread of its own. */
export function drawGraph({ kind, data, view }: GraphOrder): GraphDrawing {
  return kind === "tree" ? { kind, ...drawFamilies(data, view) } : { kind, ...drawNetwork(data) };
}
