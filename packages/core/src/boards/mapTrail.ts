import { storedReader } from "../record/storedReader";
import { normalizeSketchData, type SketchData } from "../sketch/sketchData";
import { type Board, boardsOfKind } from "./board";

export function boardSketch(board: Board): SketchData {
  return readSketch(board.data);
}

/**
 * The drawn maps that lead to one, from the outermost down to the map itself.
 * A map lies in the oldest other one that has a mark linked to it.
 */
export function mapTrail(boards: readonly Board[], id: string): readonly Board[] {
  const maps = drawnMaps(boards);
  const trail: Board[] = [];
  let map = maps.find((each) => each.id === id);
  while (map && !trail.includes(map)) {
    trail.unshift(map);
    map = parentOf(map, maps);
  }
  return trail;
}

export function drawnMaps(boards: readonly Board[]): readonly Board[] {
  return boardsOfKind(boards, "sketch");
}

function parentOf({ id }: Board, maps: readonly Board[]): Board | undefined {
  return maps.find((map) => map.id !== id && boardSketch(map).marks.some((mark) => mark.mapId === id));
}

const readSketch = storedReader(normalizeSketchData);
