/*
 * Looks a board up by its id and hands it to one of two editors, chosen by the level in its sketch
 * data; while the lookup yields no board, nothing is drawn.
 */
import { boardSketch } from "@marlevo/core";
import type { OpenEditorProps } from "../lore/boards/boardEditors";
import { useBoard } from "../lore/boards/editor/useBoard";
import { PlanEditor } from "./plan/PlanEditor";
import { SketchEditor } from "./sketch/SketchEditor";

/** A building opens as a floor plan, everything else as a map. */
export function DrawnMapEditor({ boardId, foundId, onOpenBoard }: OpenEditorProps) {
  const board = useBoard(boardId);
  if (!board) return null;
  if (boardSketch(board).level === "building") return <PlanEditor board={board} foundId={foundId} />;
  return <SketchEditor board={board} foundId={foundId} onOpenBoard={onOpenBoard} />;
}
