/*
 * Counts what a board holds, after the reader of its kind has turned the stored data into a typed
 * shape.
 */
import { planCount } from "../plan/planChanges";
import { sketchCount } from "../sketch/sketchChanges";
import type { Board } from "./board";
import { boardGraph } from "./graph";
import { boardSketch } from "./mapTrail";
import { boardMap } from "./pinnedMap";
import { boardTimeline } from "./timeline";

/** Its pins, people, events or drawn things. */
export function boardCount(board: Board): number {
  // There is no default, so under strict null checks a new kind doesn't compile until it has a
  // case here.
  switch (board.kind) {
    case "map":
      return boardMap(board).pins.length;
    case "sketch": {
      const data = boardSketch(board);
      // The level decides which shape the data has, and so which counter can read it.
      return data.level === "building" ? planCount(data.plan) : sketchCount(data);
    }
    case "tree":
    case "network":
      return boardGraph(board).nodes.length;
    case "timeline":
      return boardTimeline(board).events.length;
  }
}
